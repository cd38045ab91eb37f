#pragma once
#include <map>
#include <optional>

#include "platform/assets/bundle.h"

// Finds and reads scripts by name, in folders or in bundles. A name may begin with its bundle:
// "ui.bundle|panels/login". Otherwise the bundle is "lua".
class LuaFileUtils : public Object {
 public:
  static constexpr std::string_view ASSETPOSTFIX = ".bundle|";
  static Ref<LuaFileUtils> Instance();  // created if there is none

  virtual void Dispose();
  // Returns its path, or none if no search path has it.
  virtual std::optional<std::string> FindFile(const std::string& fileName);
  virtual std::optional<std::string> ReadFile(const std::string& fileName);

  // `path` contains "?" for the name; returns false if it is already there.
  bool AddSearchPath(const std::string& path, bool front);
  bool RemoveSearchPath(const std::string& path);  // lasting
  std::string GetPackagePath() const;  // returns ";a;b;"
  void AddSearchBundle(const std::string& bundleName, Ref<Bundle> bundle) { zipMap_[bundleName] = std::move(bundle); }
  std::optional<std::string> ReadZipFile(const std::string& fileName);
  static std::string GetZipMapName(std::string& fileName);  // returns its bundle, and removes it from `fileName`

 private:
  static inline Ref<LuaFileUtils> instance_;
  std::vector<std::string> searchPaths_;
  std::map<std::string, Ref<Bundle>> zipMap_;
};
