#pragma once
#include "entity/base/entity_trigger_listener.h"
#include "entity/skills/entity_skills.h"

class MountEntity;

// Draws an object of the server, such as a player, a monster or a mount. EntityManager creates the entity when the
// object appears, and removes it with the object; see entity/registry/entity_manager.h.
//
// The model takes several frames to set up, in steps that each kind of entity defines. When many entities appear at
// once, the nearest come first. Missing content is skipped, so every set-up ends. The entity is then ready:
// EntityCreated is raised, and the entity follows the object's properties, moves and fights.
//
// Entities aren't reused. Removing one raises EntityDestroy and destroys its node.
//
// The base classes each add one aspect, and use only those before them: EntityBody, EntityLook, EntityAnimation,
// EntityMovement, EntitySkills.
class BaseEntity : public EntitySkills {
 public:
  void InitEntity(Ref<NetObject> object);  // call it on a new node
  void Remove();     // waits until the entity is ready; a dead one first sinks into the ground
  void RemoveNow();  // for the end of a scene

  bool IsMainPlayer() const override;
  bool IsFacadeClone() const override { return netObject->GetPropBool(prop::FacadePlayerClone); }
  virtual bool IsPlayer() const { return false; }
  virtual bool IsNeutrality() const { return false; }  // nobody's enemy

  // ---- its target, and the ring below that
  Ref<BaseEntity> Target() const { return currentTarget_; }
  Vec3 CurrentTargetPosition() const { return currentTargetPosition_; }  // where the target was when it was selected
  bool isLockTarget() const { return lockedTarget_ > 0; }  // lasting
  bool SelectTarget(int64_t id);  // only for the main player; returns false for companions, which can't be selected
  void SelectTarget(Ref<BaseEntity> target);
  void UnTarget();
  void RequestSelectTarget(int64_t id, bool lock);  // the server replies with the property "Target"
  int64_t UpdateAttackTarget(bool ignoreCurrent);   // selects the nearest enemy; returns its ID, or 0
  float selectTargetDistance = 20;                  // in metres; a target farther away is dropped

  // ---- for players only; other entities ignore these
  virtual void SetWeaponState(bool) {}  // in the hands, or hidden
  virtual void SetWeaponColor(Color) {}
  virtual void UnsetWeaponColor(Color) {}
  virtual void SetWingAnimState(bool) {}  // true: the wings beat
  virtual void IsDefense(bool) {}         // true: the guard is up
  virtual Ref<MountEntity> GetMountEntity() const { return nullptr; }
  virtual void StayInSaddle() {}  // moves the mount along while the rider is pushed or pulled

  void SetTriggerRadius(float radius) { Triggers()->SetRadius(radius); }  // lasting
  Ref<EntityTriggerListener> Triggers();  // reports entities that come near

 protected:
  // The steps of the set-up, in this order. A missing model isn't an error of a step.
  virtual Routine OnSetupAvatar() = 0;      // must end with SetAvatar
  virtual void OnSetupLayer() = 0;
  // Must end with SetAnimatorController; only called if the model has an animator.
  virtual Routine OnSetupController() = 0;
  virtual void OnSetupMovementMode() = 0;
  virtual void OnReady();
  virtual void OnReadyUpdate() {}           // called every frame after that
  virtual void OnRemove();                  // called once, for any kind of removal

  virtual void OnPropertyChange(const std::string& name, const Variant& now);
  virtual void RefreshDeadState(int dead);

  void InitTarget() {
    if (IsMainPlayer()) SelectTarget(netObject->Get(prop::Target));
  }
  void SetupController() { StartRoutine(OnSetupController()); }  // call it again to change the controller

 private:
  void OnUpdate() final;
  void OnLateUpdate() final;
  void OnDestroy() final { End(); }
  Routine SetUp();
  void GetReady();
  Routine SinkAndEnd();
  void End();

  void OnNetObjectChange(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
    OnPropertyChange(name, now);
  }
  void FollowObject();

  void ShowBeSelect(Ref<BaseEntity> selecting);
  void UnShowBeSelect() { EffectManager::Stop(selectEffectObject_); }

  // Buffs, by their slot on this entity.
  void OnBufferRecordChange(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant& before);
  void AddBuffer(int index, int buffer);
  void RemoveBuffer(int index, int buffer);
  struct BufferTints {
    std::optional<Color> entity, weapon;
  };

  std::map<int, BufferTints> bufferTints_;
  int bufferStunReferencedCount_ = 0;

  Ref<EntityTriggerListener> triggers_;
  Ref<BaseEntity> currentTarget_;
  Vec3 currentTargetPosition_{0};
  Ref<EffectObject> selectEffectObject_;  // the ring below this entity while it is the player's target
  bool ended_ = false;
};
