#pragma once
#include "platform/assets/level.h"

// A running load. Coroutines wait for it with co_await, other code checks IsDone(). Its bundle and the bundles it
// depends on stay open until Unload().
class AssetLoadOperation : public Operation {
 public:
  explicit AssetLoadOperation(std::string bundle) : bundle_(std::move(bundle)) {}
  bool IsDone() const override { return HasFailed() || HasArrived(); }
  bool HasFailed() const { return !error_.empty(); }
  virtual float Progress() const = 0;  // from 0 to 1
  void Unload();                       // releases the bundle; further calls do nothing

 protected:
  virtual void Start(const Ref<Bundle>& bundle) = 0;  // called when the bundle is open
  virtual bool HasArrived() const = 0;

 private:
  friend class AssetLoadManager;
  bool Update();  // returns true while it waits for its bundle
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
  // Returns the asset. None while it loads, if it is missing, and if it has another class.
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
