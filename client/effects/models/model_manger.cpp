/*
 * Lends out models and keeps them at their anchors. Fetch pairs a new ModelObject with a body, the
 * loaded node, from the pool or newly made. Destory only marks and hides a model; the next update
 * takes its body away and may pool it, so a caller's old ModelObject can't reach a body that is in
 * use again. The late update moves the bodies that remain.
 */
#include "effects/models/model_manger.h"

#include "base/variant.h"

REGISTER(ModelManger);

// ---- a single model

void ModelObject::SetModel(Ref<Node> root, std::string_view bindPoint) {
  Ref<Node> bound = root->FindBelow(bindPoint);
  anchor_ = Anchor(bound ? bound : root);
}

void ModelObject::Destory() {
  state = ModelState::Expired;
  Hide();
}

void ModelObject::Follow() {
  // The state is checked first, because only expired models lose their body.
  if (state == ModelState::Expired || !body_->node) return;
  if (IsFollowPos) body_->node->SetPosition(anchor_.Position(localPosition));
  if (IsFollowRotation) body_->node->SetRotation(anchor_.Rotation(FromEuler(localRotation)));
  if (IsFollowScale) body_->node->SetLocalScale(anchor_.Scale(localScale));
}


Ref<ModelObject> ModelManger::Fetch(const std::string& asset, Ref<Component> entity) {
  const std::string bundle = Format("models/mdl_{0}.bundle", {LowerCase(asset)});
  // Destroyed models still count towards the limit until the next update has removed them.
  if (!AssetLoadManager::AssetBundleFileExists(bundle) || int(active_.size()) >= maxCount_) return nullptr;
  Ref<ModelObject> placed = New<ModelObject>();
  placed->body_ =
      pool_.Take([&](const ModelObject::Body& idle) { return idle.assetName == asset && idle.entity == entity; });
  if (!placed->body_) placed->body_ = New<ModelObject::Body>(asset, Ref<Node>(node), bundle, asset);
  placed->AssetName = placed->body_->assetName = asset;
  placed->entity = placed->body_->entity = entity;
  active_.push_back(placed);
  return placed;
}

Ref<ModelObject> ModelManger::SetModelTransform(
    Ref<Component> entity, Ref<Node> root, std::string_view bindPoint, const std::string& asset) {
  auto& self = *Instance();
  Ref<ModelObject> placed = self.Fetch(asset, entity);
  if (!placed) return nullptr;
  placed->SetModel(root, bindPoint);
  placed->Show();
  auto earlier = std::ranges::find(self.byEntity_, entity, [](auto& entry) { return entry.first; });
  if (earlier == self.byEntity_.end()) return self.byEntity_.push_back({entity, placed}), placed;
  // The entity's earlier model goes only after the new one has been fetched. If Fetch fails, the
  // entity keeps the earlier one.
  std::exchange(earlier->second, placed)->Destory();
  return placed;
}

Ref<ModelObject> ModelManger::SetModelPosition(
    Ref<Component> entity, Vec3 position, Quat rotation, const std::string& asset) {
  Ref<ModelObject> placed = Instance()->Fetch(asset, entity);
  if (placed) placed->SetModelPos(position, rotation);
  return placed;
}

Ref<ModelObject> ModelManger::FindModel(std::string_view asset) {
  for (auto& placed : Instance()->active_)
    if (placed->AssetName == asset) return placed;
  return nullptr;
}

void ModelManger::Destory(Ref<Node> root, std::string_view asset) {
  if (Ref<Node> child = root->FindChild(asset)) Scene::DestroyNow(child);
}

void ModelManger::Clear() {
  auto& self = *Instance();
  for (auto& placed : self.active_) {
    placed->Destory();
    // Callers may still hold the ModelObject, so the body is released here explicitly and not left
    // to the end of that object. It doesn't go to the pool.
    placed->body_ = nullptr;
  }
  self.active_.clear();
  self.pool_.Clear();
  self.byEntity_.clear();
}

void ModelManger::OnUpdate() {
  std::erase_if(byEntity_, [](auto& entry) { return !entry.first || entry.second->state == ModelState::Expired; });
  for (auto& placed : active_) {
    placed->body_->Load();
    if (placed->state != ModelState::Expired) continue;
    // A body whose copy has deleted itself or couldn't be loaded would show nothing when used
    // again, so it is dropped. One that is still loading may go to the pool.
    if (!placed->body_->HasEnded()) pool_.Put(placed->body_);
    placed->body_ = nullptr;
  }
  std::erase_if(active_, [](auto& placed) { return !placed->body_; });
}

void ModelManger::OnLateUpdate() {
  for (auto& placed : active_) placed->Follow();
}
