#pragma once
#include <string>

// game --pack [CONTENT] [OUT]: makes all bundles whose sources have changed, deletes those that aren't needed any more,
// and writes the manifest with their dependencies.
struct PackOptions {
  std::string content = "content";
  std::string out = "data";  // the client's data folder, for OUT/Windows/ and OUT/resources.bundle
  bool all = false;  // also make unchanged bundles
};
int PackAll(const PackOptions& options);  // returns the exit code: 1 if there were mistakes
