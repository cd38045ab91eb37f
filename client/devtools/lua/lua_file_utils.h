#pragma once
#include <map>
#include <optional>

#include "platform/assets/bundle.h"

// Finds and reads scripts by name, in folders or in bundles. A name may begin with its bundle,
// "ui.bundle|panels/login";
// others are looked for in "lua".
class LuaFileUtils : public Object {
 public:
  static constexpr std::string_view ASSETPOSTFIX = ".bundle|";
  static Ref<LuaFileUtils> Instance();  // made when there is none

  virtual void Dispose();
  // its path; none when no search path has it
  virtual std::optional<std::string> FindFile(const std::string& fileName);
  virtual std::optional<std::string> ReadFile(const std::string& fileName);

  bool AddSearchPath(const std::string& path, bool front);  // with "?" for the name; false when it is there already
  bool RemoveSearchPath(const std::string& path);  // lasting
  std::string GetPackagePath() const;  // ";a;b;"
  void AddSearchBundle(const std::string& bundleName, Ref<Bundle> bundle) { zipMap[bundleName] = std::move(bundle); }
  std::optional<std::string> ReadZipFile(const std::string& fileName);
  static std::string GetZipMapName(std::string& fileName);  // its bundle, and takes that off the name

 private:
  static inline Ref<LuaFileUtils> instance_;
  std::vector<std::string> searchPaths;
  std::map<std::string, Ref<Bundle>> zipMap;
};
