#pragma once
#include "platform/assets/level.h"

// A load that somebody waits for: a routine with co_await, others by asking IsDone(). Until Unload()
// it holds a use of its bundle and of all that the bundle needs.
class AssetLoadOperation : public Operation {
 public:
  explicit AssetLoadOperation(std::string bundle) : bundle_(std::move(bundle)) {}
  bool IsDone() const override { return HasFailed() || HasArrived(); }
  bool HasFailed() const { return !error_.empty(); }
  virtual float Progress() const = 0;  // 0 to 1
  void Unload();                       // gives the use back, once

 protected:
  virtual void Start(const Ref<Bundle>& bundle) = 0;  // once the bundle is open
  virtual bool HasArrived() const = 0;

 private:
  friend class AssetLoadManager;
  bool Update();  // true while it waits for its bundle
  void Drop();
  std::string bundle_, error_;
  bool held_ = true, isBegun_ = false;
};

class AssetBundleLoadAssetOperation : public AssetLoadOperation {
 public:
  AssetBundleLoadAssetOperation(std::string bundle, std::string asset, AssetType type)
      : AssetLoadOperation(std::move(bundle)),
        asset_(std::move(asset)),
        type_(type) {}
  // The asset once it is there; none before, when it is missing, and when it is no T.
  template <class T>
  Ref<T> GetAsset() const {
    return request_ ? request_->Result().template As<T>() : nullptr;
  }
  float Progress() const override { return HasArrived(); }

 private:
  void Start(const Ref<Bundle>& bundle) override { request_ = bundle->LoadAsync(asset_, type_); }
  bool HasArrived() const override { return request_ && request_->IsDone(); }
  std::string asset_;
  AssetType type_;
  Ref<Async<Asset>> request_;
};

class AssetBundleLoadLevelOperation : public AssetLoadOperation {
 public:
  AssetBundleLoadLevelOperation(std::string bundle, std::string level, bool isAdditive)
      : AssetLoadOperation(std::move(bundle)),
        level_(std::move(level)),
        isAdditive_(isAdditive) {}
  float Progress() const override { return request_ ? request_->Progress() : 0; }
  bool IsLoaded() const { return request_ && request_->IsDone() && !request_->HasFailed(); }

 private:
  void Start(const Ref<Bundle>& bundle) override { request_ = Levels::Load(bundle, level_, isAdditive_); }
  bool HasArrived() const override { return request_ && request_->IsDone(); }
  std::string level_;
  bool isAdditive_;
  Ref<LevelLoading> request_;
};
