#pragma once
#include <map>
#include <set>

#include "platform/assets/asset.h"
#include "platform/assets/async.h"
#include "platform/assets/bundle_file.h"

// The kind of asset that somebody asks for: AssetType::Of<Sprite>()
struct AssetType {
  ReferenceScope::Fits fits;
  std::string_view name = "asset";
  template <class T>
  static AssetType Of() {
    const ClassInfo* info = FindClass(typeid(T));
    return {[](Object& object) { return dynamic_cast<T*>(&object) != nullptr; }, info ? info->name : "asset"};
  }
};

// An open bundle: a file of named assets. It is open as long as somebody refers to it. An asset is
// read once and shared; those in use live on when the bundle has gone. What is missing or damaged
// gives none and one line in the log that names it.
//
// Assets name each other by "asset" within a bundle and "bundle|asset" among all open ones.
class Bundle : public Object {
 public:
  static Ref<Bundle> Open(const std::string& name, const std::string& path);  // none when it is no bundle
  static Ref<Bundle> Find(std::string_view name);  // among those that are open
  Bundle(std::string name, const std::string& path) : name(std::move(name)), path(path), file_(path) {}
  ~Bundle() override;

  template <class T = Asset>
  Ref<T> Load(std::string_view asset) {
    return Load(asset, AssetType::Of<T>()).template As<T>();
  }
  template <class T = Asset>
  Ref<Async<Asset>> LoadAsync(std::string asset) {
    return LoadAsync(std::move(asset), AssetType::Of<T>());
  }
  Ref<Asset> Load(std::string_view asset, AssetType type);  // any thread
  Ref<Async<Asset>> LoadAsync(std::string asset, AssetType type);

  std::vector<std::string> AssetNames() const;
  const std::string name, path;

 private:
  Ref<Asset> Known(const BundleEntry& entry);
  Ref<Asset> Read(const BundleEntry& entry, Ref<Asset> asset);

  BundleFile file_;
  std::mutex lock_;
  std::map<const BundleEntry*, Ref<Asset>> loaded_;
};
