#pragma once
#include "core/assets/asset_load_manager.h"

// Loads an asset and keeps its bundle open while the handle exists. The asset is loading, loaded or missing. A missing
// asset keeps no bundle open.
//
//   AssetHandle<AudioClip> clip{"audio/audio_bell.bundle", "bell"};
//   if (clip.Arrives()) source->clip = clip.Get();  // call it each frame; the clip may be none
template <class T>
class AssetHandle {
 public:
  AssetHandle() = default;
  AssetHandle(const std::string& bundle, const std::string& asset)
      : load_(AssetLoadManager::LoadAssetAsync<T>(bundle, asset)) {}
  AssetHandle(AssetHandle&& other) noexcept { *this = std::move(other); }
  AssetHandle& operator=(AssetHandle&& other) noexcept {
    std::swap(load_, other.load_);
    std::swap(arrived_, other.arrived_);
    return *this;
  }
  ~AssetHandle() { Release(); }

  // Returns true only once, when the load has just ended.
  bool Arrives() {
    if (!load_ || arrived_ || !load_->IsDone()) return false;
    if (!Get()) {
      Release();
      return true;
    }
    return arrived_ = true;
  }
  Ref<T> Get() const { return load_ ? load_->template GetAsset<T>() : nullptr; }
  bool IsLoading() const { return load_ && !arrived_; }

  void Release() {
    if (load_) load_->Unload();
    load_ = nullptr;
    arrived_ = false;
  }

 private:
  Ref<AssetBundleLoadAssetOperation> load_;
  bool arrived_ = false;
};
