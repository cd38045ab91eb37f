/*
 * Connects an entity with its server object, finds nodes in its model and spreads costly set-up
 * over frames. Arrival waits for a load and then for the entity's turn, after which CopyFigure can
 * place the model below the avatar root. The loads are kept until UnloadAssets releases them
 * together.
 */
#include "entity/base/entity_body.h"

#include <cmath>

void EntityBody::Bind(Ref<NetObject> object) {
  netObject = std::move(object);
  script_ = netObject->GetPropString("Script");
  node->name = Format("{0} - {1}", {ConfigID(), ID()});
  const float size = netObject->Get(prop::SelfScale);
  if (size > 0 && size != 1) node->SetLocalScale(Vec3(size));
}

float EntityBody::Orient() const {
  const Vec3 forward = Forward();
  // Facing +x gives 0, and facing +z gives atan2(1, 0), about 1.57.
  return std::atan2(forward.z, forward.x);
}

Ref<Node> EntityBody::FindBindPointTransform(std::string_view name) {
  if (auto known = bpoints_.find(name); known != bpoints_.end()) return known->second;
  // Not remembered before the set-up is complete, or a node that arrives later would stay unfound.
  if (!ready_ || !avatarModel_) return nullptr;
  return bpoints_[std::string(name)] = avatarModel_->FindBelow(name);
}

Ref<Node> EntityBody::FindBindPoint(std::string_view name) {
  Ref<Node> found = FindBindPointTransform(name);
  return found ? found : avatarRoot_;
}

// Returns the distance from the player, for the order of set-ups. Entities behind the camera count as twice as far.
float EntityBody::Remoteness() const {
  Ref<Camera> eye = Camera::Main();
  if (!eye) return 0;
  const Vec3 way = Position() - eye->node->Position();
  return glm::length(way) * (glm::dot(way, eye->node->Forward()) < 0 ? 2.0f : 1.0f);
}

Routine EntityBody::WaitForTurn() {
  while (!HeavyJob::CanDo(Remoteness())) co_await NextFrame();
}
Routine EntityBody::Arrival(Ref<AssetBundleLoadAssetOperation> load) {
  co_await load;
  co_await WaitForTurn();
}

Ref<Node> EntityBody::CopyFigure(const Ref<AssetBundleLoadAssetOperation>& load) {
  HeavyJob job;
  Ref<NodeTemplate> figure = load->GetAsset<NodeTemplate>();
  return figure ? figure->Copy(avatarRoot_) : nullptr;
}

void EntityBody::UnloadAssets() {
  for (auto& load : loads_) load->Unload();
  loads_.clear();
}
