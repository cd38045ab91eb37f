#pragma once
#include <set>

#include "core/assets/asset_operations.h"
#include "platform/assets/kinds.h"

struct LoadedAssetBundle : Object {
  Ref<Bundle> assetBundle;
  int referencedCount = 1;
};

// The one place that opens and closes bundles. A bundle opens after those it needs, stays open while
// somebody uses it, and closes with its last use; assets still shown live on.
//
// Whoever asks for an asset counts as a use of its bundle, and gives it back: after LoadAsset with
// UnLoadAssetBundle, after the others with Unload() on the operation. A bundle that cannot be opened
// is told once in the log, gives no assets, and is not tried again in this run; asking for it counts no use.
//
// A damaged file is deleted, and the next start brings each one that is part of the game and isn't there.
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
  static void LoadAssetBundle(const std::string& bundle) { Instance()->Open(bundle); }  // alone; counts as a use too
  static void UnLoadAssetBundle(const std::string& bundle);

  // The same, but the bundle and all it needs stay open until the end.
  static void PreSaveLoadAssetBundle(const std::string& bundle);
  template <class T>
  static Ref<AssetBundleLoadAssetOperation> PreSaveLoadAssetAsync(const std::string& bundle, const std::string& asset) {
    return PreSaveLoadAssetAsync(bundle, asset, AssetType::Of<T>());
  }
  static Ref<AssetBundleLoadAssetOperation> PreSaveLoadAssetAsync(
      const std::string& bundle, const std::string& asset, AssetType type);

  // The open bundle; none when it is not open, with the reason in `error` when it cannot be opened.
  static Ref<LoadedAssetBundle> GetLoadedAssetBundle(const std::string& bundle, std::string& error);

  // Whether it is on this device. A small client ships with some bundles and fetches others later.
  // "recordAsset" among the resources lists the former, one a line.
  static bool AssetBundleFileExists(const std::string& bundle);
  static bool IsPartOfGame(const std::string& bundle);  // even if its file is gone; what is not built yet is not
  static inline bool isSmallClient = false;  // set by the updater before the manager is made

  static bool IsWhole();  // every file of the installed version is there; also before the manager is made
  static inline Callback<void()> whenBroken;  // a file is not: called once

  static void TryAgain() { Instance()->errors_.clear(); }  // what couldn't be opened: its file may have come
  static void OnDispose();  // at a change of the scene: what has not begun to load reads as failed

 private:
  struct Task {  // a bundle being opened
    Ref<Async<Bundle>> request;  // none while it waits for those it needs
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
  static void Forget(const std::string& bundle, const Task& task);
  void Preserve(const std::string& bundle);
  template <class T>
  static Ref<T> Begin(const std::string& bundle, Ref<T> operation);

  Ref<AssetManifest> manifest_;
  std::map<std::string, Ref<LoadedAssetBundle>> open_;
  std::map<std::string, Task> tasks_;
  std::map<std::string, std::string> errors_;  // of those that cannot be opened
  std::set<std::string> preserved_;
  std::vector<Ref<AssetLoadOperation>> operations_;  // that wait for their bundle
  std::set<std::string> present_;  // on a small client: what is known to be on this device
};
