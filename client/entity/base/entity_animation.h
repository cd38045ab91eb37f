#pragma once
#include <deque>
#include <functional>

#include "entity/base/entity_look.h"

// The one way to an entity's animator: its controller, the states that the game plays by name, flags
// and speed, and a figure that is carried by another one.
//
// An animator cannot be asked before the entity is ready and while clips of its skills are being
// exchanged. What is asked for then waits and is done in its order, late in the first frame in which
// it can be. Without a figure, requests come to nothing.
class EntityAnimation : public EntityLook {
 public:
  static constexpr int ANIMATION_LAYER_BASE = 0, ANIMATION_LAYER_SKILL = 1, ANIMATION_LAYER_ADDITIVE = 2;

  Ref<Animator> GetAnimator() const { return animator_; }
  void SetAnimatorController(Ref<AnimatorController> controller);  // the first one stays until the next call
  void DestroyAnimatorController();

  // ---- flags and numbers that the states hang on; while it is paused nothing of this happens
  void SetAnimationBool(const std::string& name, bool value);
  void SetAnimationFloat(const std::string& name, float value);
  void SetAnimationTrigger(const std::string& name);
  void ResetAnimationTrigger(const std::string& name);
  bool GetAnimationBool(std::string_view name) const { return CanAskAnimator() && animator_->GetBool(name); }
  bool HaveParameterName(std::string_view name) const { return animator_ && animator_->HasParameter(name); }
  void SetSkillSpeed(float speed) { SetAnimationFloat("skill_speed", speed); }
  float GetAnimationClipLength(std::string_view part) const;  // of the first clip with that in its name; 0 without one

  // ---- these also come to one that is paused
  void PlayDeadAnimation();
  void PlayDeadStateAnimation();  // it lies there already
  void StopDeadAnimation() { Stand(); }
  void PlayContibutionAnimation();
  void PlayContibutionStateAnimation();
  void StopContributionAnimation() { Stand(); }
  void PlayDefenseAnimation();
  void StopDefenseAnimation() { Stand(); }

  // ---- these do not
  void PlayAdditveHit();  // on top of what it does, once at a time
  void PlaySkillActionHit();
  void PlaySkillActionHitOutLoop();
  void PlaySkillActionHitOut() { PlaySkillActionHitOutByActionName("HitFly"); }
  void PlaySkillActionHitOutByActionName(const std::string& state);
  void PlaySkillActionHitOutFinish();
  void PlaySkillActionStun();
  void PlaySkillActionPick();
  void PlayDownAction();
  void PlaySkillActionFlyBegin();
  void PlaySkillActionFlyTwoDown();
  void PlaySkillActionFlyIdle();
  void PlaySkillActionFlyEnd();
  void StopSkillAction();  // during a dodge flight it goes on

  void PauseAnimation() { SetPaused(true); }
  void ResumeAnimation() { SetPaused(false); }
  void EnableAnimationCulling() {
    if (animator_) animator_->culling = AnimatorCulling::WhileSeen;
  }
  void DisableAnimationCulling() {
    if (animator_) animator_->culling = AnimatorCulling::Always;
  }
  void SetFreeStandTime(float seconds) { freeStandTime_ = seconds; }  // between idle variations

  // ---- the figure follows another node, such as a saddle
  virtual void BindAvatarTo(Ref<Node> target, bool bindPosition, bool bindRotation);
  void UnbindAvatar();
  void ResetAvatarLocalTransform() { SetAvatarLocalTransform(Vec3(0), Quat(1, 0, 0, 0)); }
  void SetAvatarLocalTransform(Vec3 position, Quat rotation);

  bool DodgeFly = false;  // on a long leap through the air
  bool IsUsingSkillAction = false;  // from the start of one until StopSkillAction

  void SetSkillActionRecordChange(bool changed) { skillActionRecordChanged_ = changed; }  // its skills are other ones

 protected:
  bool CanPlayAnimation() const { return animator_ && !paused_; }
  bool CanAskAnimator() const { return ready_ && animator_ && animator_->IsInitialised() && !editingSkillActions_; }
  using Request = std::function<void(Animator&)>;
  void AskIfPlaying(Request request) {
    if (CanPlayAnimation()) Ask(std::move(request), true);
  }

  void UpdateFreeStand();
  void UpdateAdditiveHit();
  void UpdateAnimation();

  Ref<Animator> animator_;
  Ref<OverrideController> overrideController_;
  bool editingSkillActions_ = false, skillActionRecordChanged_ = false;
  float additiveHitTotalTime_ = 0;

 private:
  void AskAlways(Request request) {
    if (animator_) Ask(std::move(request), false);
  }
  void Ask(Request request, bool whilePlaying);
  void Stand();
  void SetPaused(bool paused);

  struct Delayed {
    Request request;
    bool whilePlaying;
  };
  std::deque<Delayed> delayedAnimatorOps_;
  bool paused_ = false;
  float additiveHitTime_ = -1;  // -1: none plays
  float freeStandTime_ = 20, timeCount_ = 0;

  Ref<Node> avatarBindingTarget_;
  bool bindPosition_ = true, bindRotation_ = true;
};
