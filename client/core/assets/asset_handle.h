#pragma once
#include "core/assets/asset_load_manager.h"

// One expensive step a frame over the whole game, such as copying a large model or taking in a clip.
// Who has one asks first, waits for a later frame when another has been done, and counts its own.
class HeavyJobs {
 public:
  static bool CanDo() { return last_ != FrameClock::Frame(); }
  static void Count() { last_ = FrameClock::Frame(); }

 private:
  static inline int last_ = -1;  // the frame of the last one
};

// An asset that somebody wants: on its way, then there, or missing. Its bundle stays open as long as
// the handle lives; a missing asset holds nothing.
//
//   AssetHandle<AudioClip> clip{"audio/audio_bell.bundle", "bell"};
//   if (clip.Arrives()) source->clip = clip.Get();  // asked every frame; it may be none
template <class T>
class AssetHandle {
 public:
  AssetHandle() = default;
  AssetHandle(const std::string& bundle, const std::string& asset) : load_(AssetLoadManager::LoadAssetAsync<T>(bundle, asset)) {}
  AssetHandle(AssetHandle&& other) noexcept { *this = std::move(other); }
  AssetHandle& operator=(AssetHandle&& other) noexcept {
    std::swap(load_, other.load_), std::swap(arrived_, other.arrived_);
    return *this;
  }
  ~AssetHandle() { Release(); }

  // True once: in the first frame in which the load has ended. As a heavy job it may wait for its turn.
  enum class Job { Light, Heavy };
  bool Arrives(Job job = Job::Light) {
    if (!load_ || arrived_ || !load_->IsDone()) return false;
    if (job == Job::Heavy && !HeavyJobs::CanDo()) return false;
    if (!Get()) return Release(), true;
    if (job == Job::Heavy) HeavyJobs::Count();
    return arrived_ = true;
  }
  Ref<T> Get() const { return load_ ? load_->template GetAsset<T>() : nullptr; }
  bool IsLoading() const { return load_ && !arrived_; }

  void Release() {
    if (load_) load_->Unload();
    load_ = nullptr, arrived_ = false;
  }

 private:
  Ref<AssetBundleLoadAssetOperation> load_;
  bool arrived_ = false;
};
