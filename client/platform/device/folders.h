#pragma once
#include <string>
#include <string_view>

// The folders of the game. The program sets them once, before it starts other threads. No path ends in "/".
class Folders {
 public:
  static const std::string& Packaged();  // shipped with the game; read only
  static const std::string& Files();     // downloads and generated files: patches, configuration, server list
  static const std::string& Settings();  // preferences, credentials and the like; updates never delete it
  static std::string PackagedAddress();  // Packaged() as "file:///.../", for web requests
  static std::string_view Platform() { return "Windows"; }  // the folder name of the bundles for all desktop systems

  static void SetPackaged(std::string folder);
  // Sets Files and Settings inside this folder; an empty folder means a first installation.
  static void SetData(std::string folder);
};
