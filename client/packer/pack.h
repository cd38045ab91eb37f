#pragma once
#include <string>

// game --pack [CONTENT] [OUT]: makes all bundles anew whose sources have changed, removes those
// that nothing makes any more, and writes which bundles need which.
struct PackOptions {
  std::string content = "content";
  std::string out = "data";  // the client's data folder: bundles go to OUT/Windows/, and OUT/resources.bundle
  bool all = false;          // make even what is unchanged
};
int PackAll(const PackOptions& options);  // the exit code: 1 if something can't be made
