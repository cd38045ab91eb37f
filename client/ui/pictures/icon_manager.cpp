/*
 * Turns a picture's name into the path of its bundle and loads the picture from there. A request
 * goes from Start through Take to Drop, and Take has to be polled while a background load runs.
 * All requests share the manager's read_, which decides whether Start loads at once or in the
 * background.
 */
#include "ui/pictures/icon_manager.h"

REGISTER(IconCfgLoader);
REGISTER(IconManager);

std::string IconCfgLoader::GetBundleName(std::string_view assetName) const {
  Row<std::string> bundle = bundles_.Find(assetName);
  return bundle ? *bundle : "";
}

std::string IconManager::GetBundlePath(std::string_view assetName) {
  const std::string bundle = ConfigManager::Get<IconCfgLoader>()->GetBundleName(assetName);
  return bundle.empty() ? "" : "ui/texture/" + bundle + ".bundle";
}

static Ref<Bundle> OpenBundle(const std::string& path) {
  std::string error;
  Ref<LoadedAssetBundle> open = AssetLoadManager::GetLoadedAssetBundle(path, error);
  return open ? open->assetBundle : nullptr;
}

void IconRequest::Start(const std::string& name, AssetType type) {
  Drop();
  bundle_ = IconManager::GetBundlePath(name);
  if (bundle_.empty()) return;
  Ref<Bundle> open = OpenBundle(bundle_);
  auto& read = IconManager::Instance()->read_;
  // The weak reference must still lead to the bundle that is open now. A bundle that was unloaded
  // and opened again is another object, so its first picture is loaded in the background again.
  if (auto known = read.find(bundle_); open && known != read.end() && known->second.Get() == open) {
    ready_ = AssetLoadManager::LoadAsset(bundle_, name, type);
    heldAtOnce_ = true;
  } else {
    operation_ = AssetLoadManager::LoadAssetAsync(bundle_, name, type);
    waits_ = true;
  }
}

void IconRequest::Drop() {
  ready_ = nullptr;
  waits_ = false;
  // Releases by path, so bundle_ must still hold the old path here. That is why Start calls Drop
  // before it sets bundle_.
  if (std::exchange(heldAtOnce_, false)) AssetLoadManager::UnLoadAssetBundle(bundle_);
  if (Ref<AssetBundleLoadAssetOperation> operation = std::exchange(operation_, nullptr)) operation->Unload();
}

Ref<Asset> IconRequest::Take() {
  if (waits_ && operation_->IsDone()) {
    waits_ = false;
    ready_ = operation_->GetAsset<Asset>();
    if (Ref<Bundle> open = OpenBundle(bundle_); open && ready_) IconManager::Instance()->read_[bundle_] = open;
  }
  return std::exchange(ready_, nullptr);
}
