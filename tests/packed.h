#pragma once
#include <filesystem>

#include "packer/pack.h"

// To pack the game's content for a test, as bundles in the folder `out`: PackForTest. Shares the bundles that
// build/packaged already contains, and makes only those that differ. Returns the number of errors.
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
