/*
 * Puts loaded items and figures in front of a stage's camera, shows and hides them, and lets
 * hidden ones age until they expire. Update has to run every frame: it waits for the content,
 * turns and fits it once, and from then on calls CountDown, so nothing ages while it loads. Show
 * may come earlier; it stores the offset, which the first placement then uses. Templates are
 * copied onto the stage, while net objects get an entity of their own.
 */
#include "figures/render_object.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "figures/render_texture_manager.h"

// A zero vector has no direction, and normalizing it would divide by zero; it stays zero and
// leaves the figure facing the camera.
static Vec3 Unit(Vec3 direction) { return direction == Vec3(0) ? direction : glm::normalize(direction); }

// The camera of a stage looks along +z. At this distance it sees the figure from head to foot.
void RenderObject::Fit(const Ref<Node>& figure) {
  constexpr float distancePerHeight = 1.5458015f;
  figure->SetPosition({0, 0, 0});
  const auto renderers = figure->GetAllBelow<Renderer>();
  Bounds box;
  for (auto& renderer : renderers) box.center += renderer->WorldBounds().center;
  for (auto& renderer : renderers) box = box.With(renderer->WorldBounds());
  const float height = box.extent.y * 2;
  // A box 2 high puts basePos 1 below the stage's position and about 3.09 along z from it. Place
  // reads basePos, so it must be set first.
  basePos = stage_->Position() + Vec3(0, -height / 2, height * distancePerHeight);
  figure->SetPosition(Place(isOffset_));
}


void TemplateRenderObject::Update() {
  if (isDone_) return CountDown();
  if (!asset_.Arrives()) return;
  isDone_ = true;
  Ref<NodeTemplate> pattern = asset_.Get();
  // A failed load is done but not marked shown, so it ages and expires unless Show is called.
  if (!pattern) return;
  model_ = pattern->Copy(stage_);
  // Before Fit, because the bounds that it measures depend on the rotation.
  Turn();
  Fit(model_);
  if (hidesFirst_) return model_->SetActive(false);
  MarkShown();
}

void TemplateRenderObject::Turn() {
  // Without cfgRotation_, a rotation of (1, 0, 0) gives the direction (1, 0, -1), 45 degrees to
  // the side; its length does not matter, as Unit removes it.
  model_->SetRotation(cfgRotation_ ? FromEuler(rotation) : LookRotation(Vec3(0, 0, -1) + Unit(rotation)));
}

void TemplateRenderObject::Show(Vec3 offsetPos, bool isOffset) {
  offsetPos_ = offsetPos;
  hidesFirst_ = false;
  MarkShown();
  if (!model_) return;
  // Also takes back what dragging has turned.
  Turn();
  model_->SetPosition(Place(isOffset));
  model_->SetActive(true);
}
void TemplateRenderObject::Hide() {
  isShow_ = false;
  hidesFirst_ = !isDone_;
  if (model_) model_->SetActive(false);
}
void TemplateRenderObject::Dispose() {
  asset_.Release();
  if (model_) Scene::Destroy(model_);
  IsDisposed = true;
}

// ---- figures of the server's objects

std::string NetObjectRenderObject::KeyOf(const NetObject& object) {
  return object.ConfigID() > 0 ? std::to_string(object.ConfigID()) : std::to_string(object.ID());
}

NetObjectRenderObject::NetObjectRenderObject(Ref<NetObject> object, Ref<Node> stage, Vec3 offsetPos, bool isOffset)
    : RenderObject(KeyOf(*object), std::move(stage), offsetPos, isOffset),
      copy_(New<ShownCopy>(object)) {
  copy_->figure = EntityManager::CreateClientEntityFromNetObject(copy_->object);
  if (Ref<PlayerEntity> player = copy_->figure.As<PlayerEntity>()) player->ForceHighQuality(true);
}

Ref<BaseEntity> NetObjectRenderObject::Entity() const { return copy_ ? copy_->figure : nullptr; }
bool NetObjectRenderObject::AvatorIsReady() const { return Entity() && Entity()->AvatarReady(); }
bool NetObjectRenderObject::IsDone() const { return Entity() && Entity()->Ready(); }

void NetObjectRenderObject::FaceCamera() { Entity()->SetOrient(Vec3(0, 0, -1) + Unit(rotation), true); }

void NetObjectRenderObject::Update() {
  if (isSetUp_) return CountDown();
  if (!isFitted_ && AvatorIsReady()) {
    isFitted_ = true;
    Entity()->node->SetParent(stage_);
    Fit(Entity()->node);
  }
  if (!IsDone()) return;
  isSetUp_ = true;
  Entity()->ShadowMode(EntityShadowMode::None);  // there is no ground for a shadow
  Entity()->EnablePerObjectLighting(RenderTextureManager::lightForward(), RenderTextureManager::renderColor());
  FaceCamera();
  if (!isHidden_) MarkShown();
}

void NetObjectRenderObject::Show(Vec3 offsetPos, bool isOffset) {
  offsetPos_ = offsetPos;
  MarkShown();
  if (!Entity()) return;
  // Undoes a single Hide, matching the single one that Hide lets through.
  if (std::exchange(isHidden_, false)) Entity()->Show();
  Entity()->ShowInternal();
  FaceCamera();
  Entity()->SetPosition(Place(isOffset));
}
void NetObjectRenderObject::Hide() {
  isShow_ = false;
  // only once, because the entity counts its Hide calls, even while it is loading
  if (Entity() && !std::exchange(isHidden_, true)) Entity()->Hide();
}
void NetObjectRenderObject::SetOrient(const PointerEvent& drag, float speed) {
  if (Entity()) Entity()->SetOrient(Entity()->Orient() + drag.delta.x * speed, true);
}
void NetObjectRenderObject::Dispose() {
  // Must come before copy_ is cleared, because Entity() reads it.
  if (Entity()) Entity()->RemoveNow();
  copy_ = nullptr;
  IsDisposed = true;
}
