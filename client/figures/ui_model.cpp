/*
 * Shows a character, an item or both through a camera rig loaded with them. A request goes through
 * Ask to ClientModelManager, and LoadedAsset then applies the stored settings to what has arrived.
 * OnUpdate waits until the model is done and starts ShowPicture once, which connects the camera to
 * the image. The setters store their value first, so they may be called before anything has
 * loaded.
 */
#include "figures/ui_model.h"

#include "entity/base/base_entity.h"
#include "figures/render_texture_manager.h"
#include "platform/draw/light.h"

REGISTER(UIModel);

void UIModel::OnCreate() {
  if (Ref<RawImage> image = node->Get<RawImage>()) image->SetEnabled(false);
}

// ---- figures and items

void UIModel::ChangeNetObjShowSkillModel(Ref<NetObject> object, const std::vector<Variant>& skills, bool reload) {
  if (!object) return;
  // A character that stays keeps its copy and model. Only its skills are replaced and its
  // animations started anew.
  const bool stays = copy_ && copy_->real->ConfigID() == object->ConfigID() && !reload;
  StopPlayAnim();
  if (!stays) copy_ = New<ShownCopy>(object);
  if (!skills.empty()) copy_->TakeSkills(skills);
  if (stays) return StartPlayAnim();
  Ask(reload);
}
void UIModel::ChangeObjectModel(const std::string& asset, const std::string& bundlePath) {
  thing_ = {asset, bundlePath};
  Ask(false);
}
// Character and item are both passed on, so asking for one keeps the other.
void UIModel::Ask(bool reload) {
  const ClientModelAssetBundleInfo observer{assetName, "ui/template/" + LowerCase(bundleName) + ".bundle"};
  model_ = ClientModelManager::GetClientModel(node, observer, copy_ ? copy_->object : nullptr, thing_, reload);
}

void UIModel::LoadedAsset() {
  if (Ref<BaseEntity> entity = modelEntity()) {
    if (copy_) copy_->figure = entity;
    Light();
    // Reset returns the character to this place.
    entityPosition_ = entity->Position();
    FaceCamera();
    StopPlayAnim();
    StartPlayAnim();
  }
  if (GetObj()) {
    // Applies the values that were set while there was no item yet.
    objPos(m_objPos);
    cameraRotation(m_cameraRotation);
    objScale(m_objScale);
  }
  onFinish();
}

// ---- the picture

void UIModel::OnUpdate() {
  if (isSeen_ || !model_ || !model_->isDone()) return;
  // Set before the routine starts, or each further frame would start another. OnEnable clears it,
  // so the picture is set up again after hiding.
  isSeen_ = true;
  StartRoutine(ShowPicture());
}

Routine UIModel::ShowPicture() {
  Ref<Node> rig = model_->observerNode();
  if (!rig) co_return;
  if (Ref<::Light> light = rig->GetBelow<::Light>()) {
    color = light->color;
    // The rig's light replaces the stored one. `dir` points towards the light, against the way it
    // shines.
    dir = -light->node->Forward();
    Light();
  }
  camera_ = rig->GetBelow<Camera>();
  if (camera_) {
    if (!camera_->target) MakeTarget();
    camera_->SetEnabled(true);
    SetCamSize(orthographicSize);
    cameraPos(m_cameraPos);
  }
  // Gives the camera a frame to draw, so that the image does not appear with an empty picture.
  co_await NextFrame();
  Ref<RawImage> image = node->Get<RawImage>();
  if (!image) co_return;
  image->texture = camera_ ? Ref<Texture>(camera_->target) : nullptr;
  image->SetEnabled(true);
  onFinish();
}

void UIModel::MakeTarget() {
  const Vec2 size = node->GetRect() ? node->GetRect()->Size() : Vec2(0);
  camera_->target = PictureOfFigure(int(size.x), int(size.y));
}
void UIModel::OnSizeChanged() {
  Ref<RawImage> image = node->Get<RawImage>();
  // Before the image has its texture there is nothing to replace. Afterwards it must be given the
  // new target, or it would keep showing the old one.
  if (!camera_ || !image || !image->texture) return;
  MakeTarget();
  image->texture = Ref<Texture>(camera_->target);
}

// ---- position and rotation

void UIModel::SetCamSize(float size) {
  if (camera_) camera_->orthographicSize = size;
}
void UIModel::cameraPos(Vec3 place) {
  m_cameraPos = place;
  // Moves the parent, so the camera keeps its own place within the rig.
  if (camera_ && camera_->node->Parent()) camera_->node->Parent()->SetLocalPosition(place);
}
void UIModel::objPos(Vec3 place) {
  m_objPos = place;
  if (GetObj()) GetObj()->SetLocalPosition(place);
}
void UIModel::objScale(Vec3 scale) {
  m_objScale = scale;
  if (GetObj()) GetObj()->SetLocalScale(scale);
}
void UIModel::cameraRotation(Vec3 degrees) {
  m_cameraRotation = degrees;
  // Added to the rotation that the item already has, which therefore remains the base.
  if (GetObj()) GetObj()->SetLocalRotation(GetObj()->LocalRotation() * FromEuler(degrees));
}
void UIModel::OrientVector3(Vec3 direction) {
  orientVector3 = direction;
  FaceCamera();
}
void UIModel::FaceCamera() {
  if (modelEntity()) modelEntity()->SetOrient(orientVector3, true);
}
void UIModel::Light() {
  if (modelEntity()) modelEntity()->EnablePerObjectLighting(dir, color);
}

void UIModel::Reset() {
  if (Ref<BaseEntity> entity = modelEntity()) {
    entity->SetPosition(entityPosition_);
    FaceCamera();
  }
  if (GetObj()) GetObj()->SetLocalPosition(m_objPos);
}

void UIModel::Turn(float amount) {
  // With the default speeds, dragging 100 pixels turns a character by 1 radian and an item by 50
  // degrees.
  if (Ref<BaseEntity> entity = rotateEntity ? modelEntity() : nullptr)
    entity->SetOrient(entity->Orient() + amount * speed, true);
  if (rotateObj && GetObj()) GetObj()->TurnAbout({0, 1, 0}, amount * rotationspeed);
}
void UIModel::OnLateUpdate() {
  constexpr float SpinSpeed = 500;
  // Turns as if dragged by 500 pixels a second, whatever the frame rate.
  if (IsSwitch) Turn(FrameClock::FrameTime() * SpinSpeed);
}
