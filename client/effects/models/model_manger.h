#pragma once
#include <map>

#include "core/assets/idle_pool.h"
#include "effects/models/anchor.h"
#include "effects/models/loaded_model.h"

ENUM(ModelState, Initial, Expired);

// A model placed by ModelManger. Once destroyed it stays so: nobody else gets this object.
class ModelObject : public Object {
 public:
  std::string AssetName;
  Ref<Component> entity;  // for whom it was placed
  ModelState state = ModelState::Initial;
  Vec3 localPosition{0}, localRotation{0}, localScale{1};  // on its anchor; degrees
  bool IsFollowPos = true, IsFollowRotation = true, IsFollowScale = true;

  void SetModel(Ref<Node> root, std::string_view bindPoint);  // the node of that name below root, else root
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

// Places models from the model bundles into the world: on a bind point of an entity, one each, or at a
// point. Those that have been destroyed may serve the same entity again.
class ModelManger : public ManagerTemplate<ModelManger> {
 public:
  // None when the bundle is not on this device, and when there are too many.
  static Ref<ModelObject> SetModelTransform(
      Ref<Component> entity, Ref<Node> root, std::string_view bindPoint, const std::string& asset);
  // hidden until its Show is called
  static Ref<ModelObject> SetModelPosition(
      Ref<Component> entity, Vec3 position, Quat rotation, const std::string& asset);

  static Ref<ModelObject> FindModel(std::string_view asset);  // lasting: the first in use
  static int ActiveCount() { return int(Instance()->active_.size()); }
  static int PoolCount() { return Instance()->pool_.Count(); }
  static void SetMaxAcitveCount(int count) { Instance()->maxCount_ = count; }
  static void ClearPool() { Instance()->pool_.Clear(); }  // lasting
  static void Clear();
  static void Destory(Ref<Node> root, std::string_view asset);  // at once: the child of that name

 private:
  Ref<ModelObject> Fetch(const std::string& asset, Ref<Component> entity);
  void OnUpdate() override;
  void OnLateUpdate() override;

  int maxCount_ = 50;
  std::vector<Ref<ModelObject>> active_;
  IdlePool<ModelObject::Body> pool_{80};
  std::vector<std::pair<Ref<Component>, Ref<ModelObject>>> byEntity_;
};
