/*
 * Turns script names into texts, from files along the search paths or from bundles, as
 * LuaConst::beBundle decides in ReadFile. Both ways split the bundle from the name with
 * GetZipMapName; files ignore it, and ReadZipFile looks it up in zipMap_. Search paths and bundles
 * must be added before scripts are read, and Dispose drops them together with the instance.
 */
#include "devtools/lua/lua_file_utils.h"

#include <algorithm>

#include "base/text.h"
#include "devtools/lua/lua_const.h"
#include "platform/assets/kinds.h"

Ref<LuaFileUtils> LuaFileUtils::Instance() {
  if (!instance_) instance_ = New<LuaFileUtils>();
  return instance_;
}
void LuaFileUtils::Dispose() {
  if (!instance_) return;
  // instance_ may hold the last reference, and without this one the object could be gone before
  // its members are cleared.
  const Ref<Object> self(this);
  instance_ = nullptr;
  searchPaths_.clear();
  zipMap_.clear();
}

bool LuaFileUtils::AddSearchPath(const std::string& path, bool front) {
  if (std::ranges::count(searchPaths_, path)) return false;
  searchPaths_.insert(front ? searchPaths_.begin() : searchPaths_.end(), path);
  return true;
}
bool LuaFileUtils::RemoveSearchPath(const std::string& path) { return std::erase(searchPaths_, path) > 0; }
std::string LuaFileUtils::GetPackagePath() const {
  std::string all = ";";
  for (const std::string& path : searchPaths_) all += path + ";";
  return all;
}

std::string LuaFileUtils::GetZipMapName(std::string& fileName) {
  const size_t at = fileName.find(ASSETPOSTFIX);
  if (at == fileName.npos || at == 0) return "lua";
  const std::string bundle = fileName.substr(0, at);
  // "ui.bundle|panels/login" has at = 2, gives "ui" and leaves "panels/login".
  fileName.erase(0, at + ASSETPOSTFIX.size());
  return bundle;
}

std::optional<std::string> LuaFileUtils::FindFile(const std::string& fileName) {
  std::string name = fileName;
  GetZipMapName(name);
  if (name.empty()) return "";
  const bool hasEnding = name.ends_with(".lua");
  if (name.starts_with('/')) return hasEnding ? name : name + ".lua";
  // Search paths bring their own ending: "panels/login.lua" becomes "panels/login", and
  // "/data/Lua/?.lua" then gives "/data/Lua/panels/login.lua".
  if (hasEnding) name.resize(name.size() - 4);
  for (const std::string& path : searchPaths_)
    if (const std::string file = ReplaceAll(path, "?", name); Files::Exists(file)) return file;
  return {};
}
std::optional<std::string> LuaFileUtils::ReadFile(const std::string& fileName) {
  if (LuaConst::beBundle) return ReadZipFile(fileName);
  const auto path = FindFile(fileName);
  if (!path || path->empty() || !Files::Exists(*path)) return {};
  return Files::Read(*path);
}
std::optional<std::string> LuaFileUtils::ReadZipFile(const std::string& fileName) {
  std::string name = fileName;
  const auto bundle = zipMap_.find(GetZipMapName(name));
  // Folders don't count in bundles: "ui.bundle|panels/login" is loaded from "ui" as
  // "login.lua.bytes", so file names must differ within a bundle.
  if (const size_t slash = name.rfind('/'); slash != name.npos && slash > 0) name.erase(0, slash + 1);
  if (!name.ends_with(".lua")) name += ".lua";
  if (bundle == zipMap_.end()) return {};
  const Ref<TextAsset> script = bundle->second->Load<TextAsset>(name + ".bytes");
  return script ? std::optional(script->text) : std::nullopt;
}
