#pragma once
#include <cstdlib>
#include <filesystem>

#include "packer/pack.h"
#include "platform/device/folders.h"

// The game's own content, packed once for all that is measured here.
inline void UsePackedContent() {
  static const bool packed = [] {
    Folders::SetData((std::filesystem::temp_directory_path() / "entity_bench").string());
    Folders::SetPackaged(Folders::Files());
    return PackAll({"content", Folders::Files()}) == 0;
  }();
  if (!packed) std::abort();
}
