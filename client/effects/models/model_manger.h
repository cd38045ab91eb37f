#pragma once
#include <map>

#include "core/assets/idle_pool.h"
#include "effects/models/anchor.h"
#include "effects/models/loaded_model.h"

ENUM(ModelState, Initial, Expired);

// A model placed by ModelManger. A destroyed one is never used again.
class ModelObject : public Object {
 public:
  std::string AssetName;
  Ref<Component> entity;  // the owner of the model
  ModelState state = ModelState::Initial;
  Vec3 localPosition{0}, localRotation{0}, localScale{1};  // relative to its anchor; the rotation is in degrees
  bool IsFollowPos = true, IsFollowRotation = true, IsFollowScale = true;

  // Attaches it to the node `bindPoint` below `root`, or to `root` itself.
  void SetModel(Ref<Node> root, std::string_view bindPoint);
  void SetModelPos(Vec3 position, Quat rotation) { anchor_ = {position, rotation}; }
  void Show() {
    if (body_) body_->node->SetActive(true);
  }
  void Hide() {
    if (body_) body_->node->SetActive(false);
  }
  void Destory();
  Ref<Node> Model() const { return body_ ? body_->model : nullptr; }  // none until it has loaded

 private:
  friend class ModelManger;
  struct Body : LoadedModel {
    using LoadedModel::LoadedModel;
    std::string assetName;
    Ref<Component> entity;
  };
  void Follow();
  Ref<Body> body_;
  Anchor anchor_;
};

// Places models from bundles into the world: at a point, or on a bind point of an entity, which can hold one. The same
// entity can use destroyed models again.
class ModelManger : public ManagerTemplate<ModelManger> {
 public:
  // Returns none if the bundle isn't on this device, or if there are too many models.
  static Ref<ModelObject> SetModelTransform(
      Ref<Component> entity, Ref<Node> root, std::string_view bindPoint, const std::string& asset);
  // hidden until Show is called
  static Ref<ModelObject> SetModelPosition(
      Ref<Component> entity, Vec3 position, Quat rotation, const std::string& asset);

  static Ref<ModelObject> FindModel(std::string_view asset);  // lasting: returns the first one in use
  static int ActiveCount() { return int(Instance()->active_.size()); }
  static int PoolCount() { return Instance()->pool_.Count(); }
  static void SetMaxAcitveCount(int count) { Instance()->maxCount_ = count; }
  static void ClearPool() { Instance()->pool_.Clear(); }  // lasting
  static void Clear();
  static void Destory(Ref<Node> root, std::string_view asset);  // deletes the child of that name at once

 private:
  Ref<ModelObject> Fetch(const std::string& asset, Ref<Component> entity);
  void OnUpdate() override;
  void OnLateUpdate() override;

  int maxCount_ = 50;
  std::vector<Ref<ModelObject>> active_;
  IdlePool<ModelObject::Body> pool_{80};
  std::vector<std::pair<Ref<Component>, Ref<ModelObject>>> byEntity_;
};
