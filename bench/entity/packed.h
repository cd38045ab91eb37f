#pragma once
#include <cstdlib>
#include <filesystem>

#include "packer/pack.h"
#include "platform/device/folders.h"

// Packs the game's own content once for all benchmarks here.
inline void UsePackedContent() {
  static const bool packed = [] {
    Folders::SetData((std::filesystem::temp_directory_path() / "entity_bench").string());
    Folders::SetPackaged(Folders::Files());
    return PackAll({"content", Folders::Files()}) == 0;
  }();
  if (!packed) std::abort();
}
