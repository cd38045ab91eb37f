#pragma once
#include <deque>
#include <functional>

#include "entity/base/entity_look.h"

// The only access to an entity's animator: its controller, the states that the game plays by name, its flags and speed.
// The model can also be attached to another one, such as a rider to a mount.
//
// The animator can't be used before the entity is ready, nor while the clips of its skills are being changed. Requests
// then wait, and run in order at the end of the first frame in which they can. Requests without a model are ignored.
class EntityAnimation : public EntityLook {
 public:
  static constexpr int ANIMATION_LAYER_BASE = 0, ANIMATION_LAYER_SKILL = 1, ANIMATION_LAYER_ADDITIVE = 2;

  Ref<Animator> GetAnimator() const { return animator_; }
  void SetAnimatorController(Ref<AnimatorController> controller);  // replaces the one before
  void DestroyAnimatorController();

  // ---- flags and numbers for the states; ignored while the animation is paused
  void SetAnimationBool(const std::string& name, bool value);
  void SetAnimationFloat(const std::string& name, float value);
  void SetAnimationTrigger(const std::string& name);
  void ResetAnimationTrigger(const std::string& name);
  bool GetAnimationBool(std::string_view name) const { return CanAskAnimator() && animator_->GetBool(name); }
  bool HaveParameterName(std::string_view name) const { return animator_ && animator_->HasParameter(name); }
  void SetSkillSpeed(float speed) { SetAnimationFloat("skill_speed", speed); }
  // The first clip whose name contains `part`; 0 if there is none.
  float GetAnimationClipLength(std::string_view part) const;

  // ---- these also work while the animation is paused
  void PlayDeadAnimation();
  void PlayDeadStateAnimation();  // lies there at once, without falling
  void StopDeadAnimation() { Stand(); }
  void PlayContibutionAnimation();
  void PlayContibutionStateAnimation();
  void StopContributionAnimation() { Stand(); }
  void PlayDefenseAnimation();
  void StopDefenseAnimation() { Stand(); }

  // ---- these are ignored while it is paused
  void PlayAdditveHit();  // added to the current animation; one at a time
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
  void StopSkillAction();  // ignored during a dodge flight

  void PauseAnimation() { SetPaused(true); }
  void ResumeAnimation() { SetPaused(false); }
  void EnableAnimationCulling() {
    if (animator_) animator_->culling = AnimatorCulling::WhileSeen;
  }
  void DisableAnimationCulling() {
    if (animator_) animator_->culling = AnimatorCulling::Always;
  }
  void SetFreeStandTime(float seconds) { freeStandTime_ = seconds; }  // the time between idle variations

  // ---- attaches the model to another node, such as a saddle
  virtual void BindAvatarTo(Ref<Node> target, bool bindPosition, bool bindRotation);
  void UnbindAvatar();
  void ResetAvatarLocalTransform() { SetAvatarLocalTransform(Vec3(0), Quat(1, 0, 0, 0)); }
  void SetAvatarLocalTransform(Vec3 position, Quat rotation);

  bool DodgeFly = false;  // during a long leap through the air
  bool IsUsingSkillAction = false;  // from the start of a skill action until StopSkillAction

  // Call it when the entity's skills have changed.
  void SetSkillActionRecordChange(bool changed) { skillActionRecordChanged_ = changed; }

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
  float additiveHitTime_ = -1;  // -1: not playing
  float freeStandTime_ = 20, timeCount_ = 0;

  Ref<Node> avatarBindingTarget_;
  bool bindPosition_ = true, bindRotation_ = true;
};
