/*
 * Works out where the game finds and keeps its files: by default the packaged folder lies beside
 * the running program, and the other two share one data folder. The first call that needs a path
 * builds a single set from the environment, and the setters then replace parts of it. The getters
 * return references into that set, so a later setter also changes what a kept reference shows.
 */
#include "platform/device/folders.h"

#include <cstdlib>
#include <filesystem>

namespace fs = std::filesystem;

namespace {
std::string Full(const std::string& folder) {
  std::string path = fs::absolute(folder).lexically_normal().string();
  while (path.size() > 1 && path.back() == '/') path.pop_back();
  return path;
}

std::string DefaultData() {
  const char* data = std::getenv("XDG_DATA_HOME");
  const char* home = std::getenv("HOME");
  // A relative value is ignored, as if the variable weren't set.
  if (data && *data == '/') return std::string(data) + "/long-road";
  return std::string(home && *home ? home : ".") + "/.local/share/long-road";
}

struct Paths {
  std::string packaged = fs::read_symlink("/proc/self/exe").parent_path() / "packaged", files, settings;
  Paths() { SetData(DefaultData()); }
  void SetData(const std::string& folder) {
    files = Full(folder) + "/files";
    settings = Full(folder) + "/settings";
  }
};
Paths& All() {
  static Paths& paths = *new Paths;  // never deleted, because other threads may still write at the end
  return paths;
}
}  // namespace

const std::string& Folders::Packaged() { return All().packaged; }
const std::string& Folders::Files() { return All().files; }
const std::string& Folders::Settings() { return All().settings; }
std::string Folders::PackagedAddress() { return "file://" + Packaged() + "/"; }
void Folders::SetPackaged(std::string folder) { All().packaged = Full(folder); }
void Folders::SetData(std::string folder) { All().SetData(folder); }
