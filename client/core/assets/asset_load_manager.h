#pragma once
#include <set>

#include "core/assets/asset_operations.h"
#include "platform/assets/kinds.h"

struct LoadedAssetBundle : Object {
  Ref<Bundle> assetBundle;
  int referencedCount = 1;
};

// Loads assets and counts the uses of each bundle. It opens a bundle after the bundles that it depends on, and closes
// it when its last use has ended. Assets that are still shown stay in memory.
//
// Each load adds a use. After LoadAsset, end it with UnLoadAssetBundle. After other loads, call Unload() on the
// operation.
//
// If a bundle can't be opened, the log says so once. It then has no assets and isn't tried again in this run, and loads
// from it add no use. Damaged files are deleted. The next start downloads all missing files that belong to the game.
class AssetLoadManager : public ManagerTemplate<AssetLoadManager> {
 public:
  template <class T>
  static Ref<T> LoadAsset(const std::string& bundle, const std::string& asset) {
    return LoadAsset(bundle, asset, AssetType::Of<T>()).template As<T>();
  }
  template <class T>
  static Ref<AssetBundleLoadAssetOperation> LoadAssetAsync(const std::string& bundle, const std::string& asset) {
    return LoadAssetAsync(bundle, asset, AssetType::Of<T>());
  }
  static Ref<Asset> LoadAsset(const std::string& bundle, const std::string& asset, AssetType type);
  static Ref<AssetBundleLoadAssetOperation> LoadAssetAsync(
      const std::string& bundle, const std::string& asset, AssetType type);
  static Ref<AssetBundleLoadLevelOperation> LoadLevelAsync(
      const std::string& bundle, const std::string& level, bool isAdditive);
  // Opens the bundle without loading an asset; also adds a use.
  static void LoadAssetBundle(const std::string& bundle) { Instance()->Open(bundle); }
  static void UnLoadAssetBundle(const std::string& bundle);

  // The same, but keeps the bundle and its dependencies open until the game ends.
  static void PreSaveLoadAssetBundle(const std::string& bundle);
  template <class T>
  static Ref<AssetBundleLoadAssetOperation> PreSaveLoadAssetAsync(const std::string& bundle, const std::string& asset) {
    return PreSaveLoadAssetAsync(bundle, asset, AssetType::Of<T>());
  }
  static Ref<AssetBundleLoadAssetOperation> PreSaveLoadAssetAsync(
      const std::string& bundle, const std::string& asset, AssetType type);

  // Returns the bundle, or none if it isn't open. `error` is set if it can't be opened.
  static Ref<LoadedAssetBundle> GetLoadedAssetBundle(const std::string& bundle, std::string& error);

  // True if the bundle's file is on this device. A small client ships with some bundles and downloads the others later.
  // The resource "recordAsset" lists those that it ships with, one per line.
  static bool AssetBundleFileExists(const std::string& bundle);
  // True even if its file is missing; false for bundles that nobody has made yet.
  static bool IsPartOfGame(const std::string& bundle);
  static inline bool isSmallClient = false;  // the updater sets it before this manager is created

  static bool IsWhole();  // true if no file of the installed version is missing; works without the manager
  static inline Callback<void()> whenBroken;  // called once if a file is missing

  // Retries bundles that failed, because their files may have been downloaded.
  static void TryAgain() { Instance()->errors_.clear(); }
  static void OnDispose();  // called when the scene changes: loads that haven't begun fail

 private:
  struct Task {  // a bundle that is being opened
    Ref<Async<Bundle>> request;  // none while it waits for its dependencies
    int referencedCount = 1;
  };

  static bool IsOnDisk(const std::string& bundle);
  void InitManager() override;
  void OnUpdate() override;
  const std::vector<std::string>& Dependencies(const std::string& bundle) const;
  void Open(const std::string& bundle);
  void OpenAsync(const std::string& bundle);
  void Arrive(const std::string& name, Ref<Bundle> bundle, int uses);
  void Release(const std::string& bundle);
  static void LogUnusedBundle(const std::string& bundle, const Task& task);
  void Preserve(const std::string& bundle);
  template <class T>
  static Ref<T> Begin(const std::string& bundle, Ref<T> operation);

  Ref<AssetManifest> manifest_;
  std::map<std::string, Ref<LoadedAssetBundle>> open_;
  std::map<std::string, Task> tasks_;
  std::map<std::string, std::string> errors_;  // by bundle, for those that can't be opened
  std::set<std::string> preserved_;
  std::vector<Ref<AssetLoadOperation>> operations_;  // loads that wait for their bundle
  std::set<std::string> present_;  // for small clients: bundles known to be on this device
};
