#pragma once
#include <map>
#include <set>

#include "platform/assets/asset.h"
#include "platform/assets/async.h"
#include "platform/assets/bundle_file.h"

// The class of asset to load: AssetType::Of<Sprite>()
struct AssetType {
  ReferenceScope::Fits fits;
  std::string_view name = "asset";
  template <class T>
  static AssetType Of() {
    const ClassInfo* info = FindClass(typeid(T));
    return {[](Object& object) { return dynamic_cast<T*>(&object) != nullptr; }, info ? info->name : "asset"};
  }
};

// An open bundle: a file of named assets. It stays open while something refers to it. Each asset is read once and
// shared, and may outlive the bundle. A missing or damaged asset is none, with a line in the log that names it.
//
// Assets refer to each other by "asset" within a bundle and by "bundle|asset" among all open bundles.
class Bundle : public Object {
 public:
  static Ref<Bundle> Open(const std::string& name, const std::string& path);  // none if the file is not a bundle
  static Ref<Bundle> Find(std::string_view name);  // searches the open bundles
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
