#include "core/assets/asset_operations.h"

#include "core/assets/asset_load_manager.h"

bool AssetLoadOperation::Update() {
  if (!held_) {
    Drop();
    return false;
  }
  Ref<LoadedAssetBundle> open = AssetLoadManager::GetLoadedAssetBundle(bundle_, error_);
  isBegun_ = bool(open);
  if (open) Start(open->assetBundle);
  if (!error_.empty()) held_ = false;  // it never counted as a use
  return !open && error_.empty();
}

// A worker who reads just now needs the bundle, and those it needs, until he has done.
static Routine GiveBackLater(Ref<AssetLoadOperation> load, std::string bundle) {
  co_await load;
  AssetLoadManager::UnLoadAssetBundle(bundle);
}

void AssetLoadOperation::Unload() {
  if (!std::exchange(held_, false)) return;
  const Ref<AssetLoadManager> manager = AssetLoadManager::Instance();
  if (manager && isBegun_ && !IsDone()) manager->StartRoutine(GiveBackLater(this, bundle_));
  else AssetLoadManager::UnLoadAssetBundle(bundle_);
}

void AssetLoadOperation::Drop() {
  error_ = "the load was dropped";
  Unload();
}
