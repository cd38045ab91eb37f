/*
 * Moves the camera a step per frame towards the place of the current view. A running show forces
 * the Skill view, and two seconds without one end it.
 */
#include "login/roles/role_camera.h"


static constexpr float Slow = 3, Fast = 6;
static constexpr Vec3 Places[] = {{-0.05f, -1.451f, 11.47f}, {0, -0.7f, 13.75f}, {-0.05f, -1.451f, 8.3f}};  // by view
static constexpr Vec3 LookedAt{0, -0.7f, 15.75f}, AboveFollowed{0, 1, 0};

void RoleCamera::Begin() {
  view_ = View::Full;
  speed_ = Slow;
  if (Ref<Camera> camera = Camera::Main()) camera->node->SetPosition(Places[int(view_)]);
}

void RoleCamera::GoTo(View view) {
  // Both the way to the skills and the way back from them are fast.
  speed_ = view_ == View::Skill || view == View::Skill ? Fast : Slow;
  view_ = view;
  sinceShow_ = 0;
}

void RoleCamera::Step(const Ref<LoginDebutController>& debut, const Ref<Node>& followed) {
  constexpr float StayAfterShow = 2;
  const bool showing = debut && (debut->GetParamBool("debut") || debut->IsStateName("DebutBegin"));
  if (view_ != View::Skill && showing) GoTo(View::Skill);
  // Time counts only while no show runs. After a replay is requested, this also leaves two seconds
  // for it to begin.
  if (view_ == View::Skill && !showing && (sinceShow_ += FrameClock::FrameTime()) >= StayAfterShow) GoTo(View::Full);

  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  const Vec3 place = camera->node->Position(), way = Places[int(view_)] - place;
  const float step = speed_ * FrameClock::FrameTime(), left = glm::length(way);
  // Lands exactly on the target when the rest is shorter than one step. This also covers a
  // distance of 0, which would otherwise be a divisor.
  camera->node->SetPosition(left <= step ? Places[int(view_)] : place + way * (step / left));
  if (debut) debut->SetCameraAtSkillPos(glm::distance(camera->node->Position(), Places[int(View::Skill)]) < 0.01f);
  const bool follows = followed && view_ == View::Skill;
  // Only the height of the followed node counts, so sideways movement doesn't swing the camera.
  camera->node->LookAt(follows ? LookedAt + AboveFollowed * followed->Position().y : LookedAt);
}
