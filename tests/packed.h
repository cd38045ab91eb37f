#pragma once
#include <filesystem>

#include "packer/pack.h"

// To have the game's content in a test, as bundles in a folder of its own. Bundles that the game's own folder has
// already are shared with it; what has changed since, or is different in this test, is made. Tells how many mistakes
// there are.
inline int PackForTest(const std::string& content, const std::string& out) {
  namespace fs = std::filesystem;
  const fs::path made = "build/packaged";
  if (fs::exists(made / "packed")) {
    fs::remove_all(out);
    fs::create_directories(out);
    fs::copy(made, out, fs::copy_options::recursive | fs::copy_options::create_hard_links);
  }
  return PackAll({content, out});
}
