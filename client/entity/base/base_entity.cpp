/*
 * Takes an entity from its first frame to its removal. InitEntity binds the server's object and
 * starts SetUp, which builds the model and the controller over several frames and then calls
 * GetReady. That sets ready_, which lets OnUpdate and OnLateUpdate work. Remove, RemoveNow and the
 * destruction of the node all lead to End, which runs OnRemove at most once.
 */
#include "entity/base/base_entity.h"

#include "core/config/system_cfg.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "records/buffs.h"

bool BaseEntity::IsMainPlayer() const { return EntityManager::IsMainPlayer(*this); }

// ---- set-up, over several frames

void BaseEntity::InitEntity(Ref<NetObject> object) {
  Bind(std::move(object));
  additiveHitTotalTime_ = float(ParseDouble(SystemValue("Hit", "HitTime")));
  StartRoutine(SetUp());
}

// Logs a step that fails, so that the next one can follow.
static Routine Attempt(Routine step) {
  try {
    // An exception of the step surfaces at this co_await. Uncaught, it would end SetUp before
    // ready_ is set, and SinkAndEnd would wait for ever.
    co_await std::move(step);
  } catch (const std::exception& error) { LogException(error.what()); }
}

Routine BaseEntity::SetUp() {
  avatarRoot_ = Scene::Add("avatar", Ref<Node>(node));
  Routine avatar = OnSetupAvatar();
  co_await Attempt(std::move(avatar));
  for (auto& renderer : renderers_) renderer->SetEnabled(false);  // hidden until it is complete
  avatarReady_ = true;
  OnSetupLayer();
  animator_ = avatarModel_ ? avatarModel_->GetBelow<Animator>() : nullptr;
  if (animator_) {
    EnableAnimationCulling();
    Routine controller = OnSetupController();
    co_await Attempt(std::move(controller));
  }

  Routine ownTurn = WaitForTurn();
  co_await std::move(ownTurn);
  GetReady();

  Routine announcement = WaitForTurn();  // many objects listen to EntityCreated, so it gets a frame of its own
  co_await std::move(announcement);
  HeavyJob job;
  PooledList args{Ref<BaseEntity>(this)};
  GameEventManager::RaiseEvent(GameEventTypes::EntityCreated, args);
}

void BaseEntity::GetReady() {
  HeavyJob job;
  if (overrideController_) SetupSkillActions();
  else SetNoSkillActions();
  OnSetupMovementMode();
  OnSetupShadowQuality();
  // Buffs that are already there are shown here, before ready_ is set. A stun among them can't
  // reach the animator yet, so its request waits in the queue for UpdateAnimation.
  FollowObject();
  StartRoutine(PlayEntityEffects());
  for (auto& renderer : renderers_) renderer->SetEnabled(true);
  ready_ = true;
  Guarded([&] { OnReady(); });
  RefreshVisibility();
}

// The callbacks report only later changes, so values that the object already has are applied here.
// A dead entity gets its pose at once instead of falling again.
void BaseEntity::OnReady() {
  RefreshMoveSpeed();
  if (IsDead()) PlayDeadStateAnimation();
  if (netObject->Get(prop::PauseAction) > 0) PauseAnimation();
}

// ---- the object's properties and buffs

void BaseEntity::FollowObject() {
  netObject->RegisterPropertyChange({this, &BaseEntity::OnNetObjectChange});
  netObject->RegisterRecordChange(Buffs::Record, {this, &BaseEntity::OnBufferRecordChange});
  for (const Buffs& buff : Buffs::Of(netObject)) AddBuffer(buff.slot, buff.buff);
}

void BaseEntity::OnPropertyChange(const std::string& name, const Variant& now) {
  if (name == prop::Dead) RefreshDeadState(now.GetByte());
  else if (name.starts_with("MoveSpeed")) RefreshMoveSpeed();
  else if (name == prop::PauseAction) {
    if (now.GetInt() > 0) {
      PauseAnimation();
    } else {
      ResumeAnimation();
    }
  }
}
void BaseEntity::RefreshDeadState(int dead) {
  if (dead > 0) {
    PlayDeadAnimation();
  } else {
    StopDeadAnimation();
  }
}

// ---- every frame

void BaseEntity::OnUpdate() {
  if (!ready_) return;
  UpdateMovement();
  UpdateSkillActions();
  UpdatePathfindingMove();
  UpdateFlashColor();
  UpdateFreeStand();
  UpdateAdditiveHit();
  UpdateStride();
  OnReadyUpdate();
}
void BaseEntity::OnLateUpdate() {
  if (ready_) UpdateAnimation();
}

// ---- removal

void BaseEntity::Remove() {
  if (IsShown()) StartRoutine(SinkAndEnd());
  else RemoveNow();
}

Routine BaseEntity::SinkAndEnd() {
  while (!ready_) co_await NextFrame();
  if (IsDead()) {
    co_await Seconds(1);
    ShadowMode(EntityShadowMode::None);
    // Sinks by the frame time, so at 1 unit per second for 2 seconds: frames of 0.05 s take about
    // 40 steps of 0.05.
    for (float sunk = 0; sunk < 2 && avatarRoot_; sunk += FrameClock::FrameTime()) {
      avatarRoot_->SetLocalPosition(avatarRoot_->LocalPosition() - Vec3(0, FrameClock::FrameTime(), 0));
      co_await NextFrame();
    }
  }
  End();
  Scene::Destroy(Ref<Node>(node));
}

void BaseEntity::RemoveNow() {
  // Must come first: a SetUp that is still waiting would otherwise go on with an entity that has
  // ended.
  StopAllRoutines();
  End();
  Scene::DestroyNow(Ref<Node>(node));
}

void BaseEntity::End() {
  // Destroying the node calls End again through OnDestroy, and ended_ turns that call into
  // nothing. OnRemove needs netObject, so an entity that was never bound skips it.
  if (netObject && !std::exchange(ended_, true)) OnRemove();
}

void BaseEntity::OnRemove() {
  // Raised first, while the entity still has its object, its target and ready_, so that listeners
  // can read them.
  PooledList args{Ref<BaseEntity>(this)};
  GameEventManager::RaiseEvent(GameEventTypes::EntityDestroy, args);
  ready_ = false;
  SetMovementMode(MovementMode::Invalid);
  UnShowBeSelect();
  ClearBufferEffect();
  StopEntityEffects();
  netObject->UnregisterPropertyChange({this, &BaseEntity::OnNetObjectChange});
  netObject->UnregisterRecordChange(Buffs::Record, {this, &BaseEntity::OnBufferRecordChange});
  DestroyAnimatorController();
  UnsetupSkillActions();
  UnloadAssets();
  UnTarget();
}

Ref<EntityTriggerListener> BaseEntity::Triggers() {
  if (!triggers_) triggers_ = Scene::Add("trigger", Ref<Node>(node))->Add<EntityTriggerListener>();
  return triggers_;
}
