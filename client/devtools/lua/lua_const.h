#pragma once
#include "base/text.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"

// Where scripts are: in a folder, or in bundles if beBundle is set.
struct LuaConst {
  static std::string luaDir() { return Folders::Packaged() + "/Lua"; }
  static std::string luaBytesDir() { return Folders::Packaged() + "/LuaBytes"; }  // lasting
  static std::string osDir() { return std::string(Folders::Platform()); }
  static std::string luaResDir() { return Folders::Files() + "/" + osDir() + "/Lua"; }  // lasting
  static inline bool beBundle = false;

  static std::string Lower(std::string text) {
    for (char& letter : text)
      if (letter >= 'A' && letter <= 'Z') letter += 'a' - 'A';
    return text;
  }
  // A downloaded bundle has priority over the packaged one.
  static std::string GetLuaAssetBundlePath(const std::string& bundleName) {
    const std::string end = "/" + osDir() + "/" + Lower(bundleName), fetched = Folders::Files() + end;
    return Files::Exists(fetched) ? fetched : Folders::Packaged() + end;
  }
};
