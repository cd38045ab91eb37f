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
  if (!error_.empty()) held_ = false;  // a failed bundle has counted no use
  return !open && error_.empty();
}

// Releases the bundle after the load has ended, because a worker is still reading from it.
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
