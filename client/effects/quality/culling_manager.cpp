/*
 * Switches registered objects on and off by the visibility of a sphere around each. An object's
 * index is its place both in objects_ and in the group's spheres, so registering, removing and
 * updating must keep the two in step. The group works only between entering and leaving a scene.
 */
#include "effects/quality/culling_manager.h"

REGISTER(CullingManager);
REGISTER(ManualCullingObject);

void ManualCullingObject::OnCreate() { CullingManager::Register(this); }
void ManualCullingObject::OnDestroy() { CullingManager::Unregister(this); }
void ManualCullingObject::SetVisible(bool visible) {
  if (std::exchange(isVisible_, visible) != visible) node->SetActive(visible);
}

void CullingManager::InitManager() {
  group_->spheres.resize(maxCount);
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &CullingManager::OnEnterScene});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &CullingManager::OnExitScene});
}

void CullingManager::OnEnterScene(GameEventTypes, QuickVarList&) {
  group_->camera = Camera::Main();
  group_->enabled = true;
}
void CullingManager::OnExitScene(GameEventTypes, QuickVarList&) {
  group_->camera = nullptr;
  group_->enabled = false;
}

void CullingManager::Register(Ref<ManualCullingObject> object) {
  Ref<CullingManager> self = Instance();
  // An object beyond the limit keeps the index -1, so Unregister ignores it and the update never
  // hides it.
  if (!self || self->objects_.size() >= maxCount) return;
  object->index = int(self->objects_.size());
  self->group_->spheres[size_t(object->index)] = object->Sphere();
  self->objects_.push_back(object);
  self->group_->count = int(self->objects_.size());
}

void CullingManager::Unregister(Ref<ManualCullingObject> object) {
  Ref<CullingManager> self = Instance();
  if (!self || object->index < 0) return;
  const size_t freed = size_t(std::exchange(object->index, -1));
  // Filling the gap with the last object keeps the list dense: removing B from A, B, C, D leaves
  // A, D, C. If the removed object is the last, nothing moves.
  Ref<ManualCullingObject> last = self->objects_.back();  // it moves into the gap
  self->objects_.pop_back();
  if (freed < self->objects_.size()) {
    self->objects_[freed] = last;
    last->index = int(freed);
    self->group_->spheres[freed] = last->Sphere();
  }
  self->group_->count = int(self->objects_.size());
}

void CullingManager::OnUpdate() {
  for (size_t i = 0; i < objects_.size(); ++i) {
    Ref<ManualCullingObject> object = objects_[i];
    object->SetVisible(group_->IsVisible(int(i)));
    // Switching a node can run code that changes the list. The sphere is written only if the
    // object still has this place, as it would otherwise overwrite another's.
    if (i < objects_.size() && objects_[i] == object) group_->spheres[i] = object->Sphere();
  }
}
