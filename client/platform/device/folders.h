#pragma once
#include <string>
#include <string_view>

// Where the game's files lie. The program sets the folders once, before other threads start.
// None of the paths ends in "/".
class Folders {
 public:
  static const std::string& Packaged();   // shipped with the game; never written to
  static const std::string& Files();      // what the game fetches and writes: patches, configuration, server list
  static const std::string& Settings();   // preferences, credentials and the like; an update never clears it
  static std::string PackagedAddress();   // "file:///.../", for web requests
  static std::string_view Platform() { return "Windows"; }  // the folder of the bundles for any desktop system

  static void SetPackaged(std::string folder);
  static void SetData(std::string folder);  // Files and Settings lie in it; a new one is a first installation
};
