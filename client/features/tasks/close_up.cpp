/*
 * Adds a second camera before a person's head, with the main camera's view settings, and removes
 * it with the object.
 */
#include "features/tasks/close_up.h"

#include "platform/draw/camera.h"

CloseUp::CloseUp(const Ref<BaseEntity>& who) {
  constexpr float distance = 1.7320508f, above = 0.5176381f, lower = 0.4f;
  Ref<Camera> main = Camera::Main();
  if (!who || !main) return;
  const Vec3 forward = who->node->Rotation() * Vec3(0, 0, 1);
  // The height is dropped before normalizing, so a tilted figure is seen from the same distance.
  const Vec3 offset = glm::normalize(Vec3(forward.x, 0, forward.z)) * distance + Vec3(0, above, 0);
  Ref<Node> head = who->FindBindPoint("head_01");
  own_ = Scene::Add("CloseUp");
  Ref<Camera> camera = own_->Add<Camera>();
  camera->fieldOfView = main->fieldOfView;
  camera->nearClip = 0.1f;
  camera->farClip = main->farClip;
  camera->cullingMask = main->cullingMask;
  camera->clear = main->clear;
  camera->background = main->background;
  camera->depth = main->depth + 0.01f;
  // Lowering the camera but not its direction centres the view 0.4 below the head point.
  own_->SetPosition((head ? head->Position() : who->Position() + Vec3(0, 1.6f, 0)) + offset - Vec3(0, lower, 0));
  own_->SetRotation(glm::quatLookAtLH(glm::normalize(-offset), Vec3(0, 1, 0)));
}
CloseUp::~CloseUp() {
  // Stays empty if the constructor returned early.
  if (own_) Scene::Destroy(own_);
}
