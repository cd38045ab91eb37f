/*
 * Passes the game's wishes to the animator, at once or later. Requests go through AskIfPlaying,
 * which drops them during a pause, or AskAlways, which only needs an animator. Both end in Ask,
 * which runs the request if CanAskAnimator allows it and otherwise queues it. UpdateAnimation
 * empties that queue in order, late in the frame, and then moves a bound avatar to its target.
 */
#include "entity/base/entity_animation.h"

#include <random>

#include "entity/registry/entity_default_prop_manager.h"
#include "platform/device/frame_time.h"

static constexpr auto Base = EntityAnimation::ANIMATION_LAYER_BASE, Skill = EntityAnimation::ANIMATION_LAYER_SKILL,
                      Additive = EntityAnimation::ANIMATION_LAYER_ADDITIVE;

// ---- the controller

void EntityAnimation::SetAnimatorController(Ref<AnimatorController> controller) {
  if (!controller || !animator_) return;
  HeavyJob job;
  if (!overrideController_) overrideController_ = New<OverrideController>(controller);
  std::vector<std::pair<std::string, float>> values;  // copied to the new controller, so that the animation goes on
  // Triggers are left out, so one that is still pending isn't carried over. The values must be
  // read before SetOverrides, while the old controller is in place.
  if (auto before = animator_->Controller())
    for (auto& parameter : before->parameters)
      if (parameter.kind != ParameterKind::Trigger)
        values.push_back({parameter.name, animator_->GetFloat(parameter.name)});
  animator_->SetOverrides(overrideController_);
  for (auto& [name, value] : values) animator_->SetFloat(name, value);
  const int mount = netObject->Get(prop::MountFacadeCfgId);
  if (netObject->Get(prop::MountFacadeState) > 0 && mount > 0) {
    // Exactly one of the two flags is set: a RidingType of 0 gives mount, 1 gives flymount. An
    // entity that isn't riding keeps both as they are.
    const bool flies = EntityDefaultPropManager::GetDefaultIntProperty(mount, "RidingType") > 0;
    animator_->SetBool("mount", !flies);
    animator_->SetBool("flymount", flies);
  }
  skillActionRecordChanged_ = true;
}
void EntityAnimation::DestroyAnimatorController() { overrideController_ = nullptr; }

// ---- requests to the animator

void EntityAnimation::Ask(Request request, bool whilePlaying) {
  // whilePlaying is stored with a waiting request because a pause may begin in the meantime;
  // UpdateAnimation checks again.
  if (CanAskAnimator()) request(*animator_);
  else delayedAnimatorOps_.push_back({std::move(request), whilePlaying});
}

void EntityAnimation::SetAnimationBool(const std::string& name, bool value) {
  AskIfPlaying([=](Animator& a) { a.SetBool(name, value); });
}
void EntityAnimation::SetAnimationFloat(const std::string& name, float value) {
  AskIfPlaying([=](Animator& a) { a.SetFloat(name, value); });
}
void EntityAnimation::SetAnimationTrigger(const std::string& name) {
  AskIfPlaying([=](Animator& a) { a.SetTrigger(name); });
}
void EntityAnimation::ResetAnimationTrigger(const std::string& name) {
  AskIfPlaying([=](Animator& a) { a.ResetTrigger(name); });
}

float EntityAnimation::GetAnimationClipLength(std::string_view part) const {
  if (animator_)
    for (auto& clip : animator_->Clips())
      if (clip && clip->name.find(part) != std::string::npos) return clip->length;
  return 0;
}

void EntityAnimation::Stand() {
  AskAlways([](Animator& a) { a.Play("Stand", Base); });
}
void EntityAnimation::PlayDeadAnimation() {
  AskAlways([](Animator& a) { a.CrossFade("Dead", 0.2f); });
}
void EntityAnimation::PlayDeadStateAnimation() {
  // Starts the state at 1.0, its end, so the fall isn't shown.
  AskAlways([](Animator& a) { a.Play("Dead", Base, 1.0f); });
}
void EntityAnimation::PlayDefenseAnimation() {
  AskAlways([](Animator& a) { a.CrossFade("defstang", 0.2f); });
}
void EntityAnimation::PlayContibutionStateAnimation() {
  AskAlways([](Animator& a) { a.Play("Contribution", Base, 1.0f); });
}
void EntityAnimation::PlayContibutionAnimation() {
  // A queued cross-fade would show the movement late, so the end of the state is asked for
  // instead.
  if (!CanAskAnimator()) return PlayContibutionStateAnimation();
  AskAlways([](Animator& a) { a.CrossFade("Contribution", 0.2f); });
}

void EntityAnimation::PlayAdditveHit() {
  // additiveHitTime_ is -1 when a hit may start, and counts up from 0 while one plays. The pause
  // is tested before the clock starts, or a dropped hit would block the next ones.
  if (additiveHitTime_ >= 0 || !CanPlayAnimation()) return;
  additiveHitTime_ = 0;
  AskIfPlaying([](Animator& a) { a.Play("Hit", Additive, 0.0f); });
}
void EntityAnimation::UpdateAdditiveHit() {
  // With a total of 0.5 s and frames of 0.25 s, the second update reaches 0.5 and lets the next
  // hit start.
  if (additiveHitTime_ >= 0 && (additiveHitTime_ += FrameClock::FrameTime()) >= additiveHitTotalTime_)
    additiveHitTime_ = -1;
}

void EntityAnimation::PlaySkillActionHit() {
  AskIfPlaying([](Animator& a) { a.Play("Hit", Skill, 0.0f); });
}
void EntityAnimation::PlaySkillActionHitOutLoop() { PlaySkillActionHitOutByActionName("HitOut"); }
void EntityAnimation::PlaySkillActionHitOutByActionName(const std::string& state) {
  AskIfPlaying([=](Animator& a) { a.CrossFade(state, 0.1f, Skill); });
}
void EntityAnimation::PlaySkillActionHitOutFinish() {
  AskIfPlaying([](Animator& a) { a.CrossFade("HitOutFinish", 0.05f, Skill); });
}
void EntityAnimation::PlaySkillActionStun() {
  AskIfPlaying([](Animator& a) { a.Play("Stun", Skill); });
}
void EntityAnimation::PlaySkillActionPick() {
  AskIfPlaying([](Animator& a) { a.Play("Pick", Base); });
}
void EntityAnimation::PlayDownAction() {
  AskIfPlaying([](Animator& a) { a.Play("MarriageDown", Base); });
}
void EntityAnimation::PlaySkillActionFlyBegin() {
  AskIfPlaying([](Animator& a) { a.Play("FlyBegin", Skill); });
}
void EntityAnimation::PlaySkillActionFlyTwoDown() {
  AskIfPlaying([](Animator& a) { a.Play("FlyTwoDown", Skill); });
}
void EntityAnimation::PlaySkillActionFlyIdle() {
  AskIfPlaying([](Animator& a) { a.Play("FlyIdle", Skill); });
}
void EntityAnimation::PlaySkillActionFlyEnd() {
  AskIfPlaying([](Animator& a) { a.Play("FlyEnd", Skill); });
}
void EntityAnimation::StopSkillAction() {
  AskIfPlaying([this](Animator& a) {
    // Cleared when the request runs, not when it is made. During a DodgeFly only this flag
    // changes, and the skill layer keeps its state.
    IsUsingSkillAction = false;
    if (!DodgeFly) a.CrossFade("Idle", 0.1f, Skill);
  });
}

void EntityAnimation::SetPaused(bool paused) {
  paused_ = paused;
  if (animator_) animator_->speed = paused ? 0.0f : 1.0f;
}

// ---- every frame

void EntityAnimation::UpdateFreeStand() {
  // The clock stands still while the animator can't be asked. At the default of 20 s there is a
  // roll about every 20 s, and half the rolls set the trigger, so that happens about every 40 s on
  // average.
  if (!CanAskAnimator() || (timeCount_ += FrameClock::FrameTime()) <= freeStandTime_) return;
  timeCount_ = 0;
  if (!HaveParameterName("freestand")) return;
  static std::minstd_rand dice(FrameTime::NewSeed());
  if (dice() % 2) {
    SetAnimationTrigger("freestand");
  } else {
    ResetAnimationTrigger("freestand");
  }
}

void EntityAnimation::UpdateAnimation() {
  while (!delayedAnimatorOps_.empty() && CanAskAnimator()) {
    // Taken out before it runs, so a request that throws isn't repeated in the next frame.
    Delayed next = std::move(delayedAnimatorOps_.front());
    delayedAnimatorOps_.pop_front();
    if (!next.whilePlaying || CanPlayAnimation()) next.request(*animator_);
  }
  if (!avatarBindingTarget_ || !avatarRoot_) return;
  if (bindPosition_) avatarRoot_->SetPosition(avatarBindingTarget_->Position());
  if (bindRotation_) avatarRoot_->SetRotation(avatarBindingTarget_->Rotation());
}

// ---- attaching the model to another node

void EntityAnimation::BindAvatarTo(Ref<Node> target, bool bindPosition, bool bindRotation) {
  avatarBindingTarget_ = std::move(target);
  bindPosition_ = bindPosition;
  bindRotation_ = bindRotation;
}
void EntityAnimation::UnbindAvatar() {
  avatarBindingTarget_ = nullptr;
  // Without this the avatar would stay where the target last put it, away from its own node.
  ResetAvatarLocalTransform();
}
void EntityAnimation::SetAvatarLocalTransform(Vec3 position, Quat rotation) {
  if (!avatarRoot_) return;
  avatarRoot_->SetLocalPosition(position);
  avatarRoot_->SetLocalRotation(rotation);
}
