#include "core/assets/asset_operations.h"

#include "core/assets/asset_load_manager.h"

bool AssetLoadOperation::Update() {
  if (!held_) return Drop(), false;
  Ref<LoadedAssetBundle> open = AssetLoadManager::GetLoadedAssetBundle(bundle_, error_);
  if (open) Start(open->assetBundle);
  if (!error_.empty()) held_ = false;  // it never counted as a use
  return !open && error_.empty();
}

void AssetLoadOperation::Unload() {
  if (std::exchange(held_, false)) AssetLoadManager::UnLoadAssetBundle(bundle_);
}

void AssetLoadOperation::Drop() {
  error_ = "the load was dropped";
  Unload();
}
