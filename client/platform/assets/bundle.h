#pragma once
#include <map>

#include "platform/assets/asset.h"
#include "platform/assets/async.h"
#include "platform/assets/bundle_file.h"

// An open bundle: a file of named assets. It is open as long as somebody refers to it. An asset is
// read once and shared; those in use live on when the bundle has gone. What is missing or damaged
// gives none and one line in the log that names it.
//
// Assets name each other by "asset" within a bundle and "bundle|asset" among all open ones.
class Bundle : public Object {
 public:
  using Fits = ReferenceScope::Fits;

  static Ref<Bundle> Open(std::string name, const std::string& path);  // none when it is no bundle
  static Ref<Async<Bundle>> OpenAsync(std::string name, std::string path);
  static Ref<Bundle> Find(std::string_view name);  // among those that are open
  Bundle(std::string name, const std::string& path) : name(std::move(name)), file_(path) {}
  ~Bundle() override;

  template <class T = Asset> Ref<T> Load(std::string_view asset) { return LoadKind(asset, IsA<T>).template As<T>(); }
  template <class T = Asset> Ref<Async<Asset>> LoadAsync(std::string asset) { return LoadKindAsync(std::move(asset), IsA<T>); }
  Ref<Asset> LoadKind(std::string_view asset, Fits fits);  // any thread
  Ref<Async<Asset>> LoadKindAsync(std::string asset, Fits fits);
  template <class T> static bool IsA(Object& object) { return dynamic_cast<T*>(&object) != nullptr; }

  std::vector<std::string> AssetNames() const;
  const std::string name;

 private:
  Ref<Asset> Known(const BundleEntry& entry);
  Ref<Asset> Load(const BundleEntry& entry, Ref<Asset> asset);

  BundleFile file_;
  std::mutex lock_;
  std::map<const BundleEntry*, Ref<Asset>> loaded_;
};
