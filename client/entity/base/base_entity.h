#pragma once
#include "entity/base/entity_trigger_listener.h"
#include "entity/skills/entity_skills.h"

class MountEntity;

// Shows one replicated object in the world: a player, a monster, a mount. EntityManager makes it when the
// server adds the object, and removes it with the object; see entity/registry/entity_manager.h.
//
// Its figure is set up over several frames by steps that each kind of entity supplies. Then it is ready:
// it follows the object's properties, moves and fights, and EntityCreated is raised. Crowds share the time
// of the frames, the nearest first. What is missing in the content is left out; the set-up always ends.
//
// Nobody is ever used again: removal raises EntityDestroy and destroys the node.
//
// Each class below it adds one side of an entity, and knows those before it only:
// EntityBody, EntityLook, EntityAnimation, EntityMovement, EntitySkills.
class BaseEntity : public EntitySkills {
 public:
  void InitEntity(Ref<NetObject> object);  // on a node that has just been made
  void Remove();     // once it is ready; a dead one sinks into the ground first
  void RemoveNow();  // the scene ends

  bool IsMainPlayer() const override;
  bool IsFacadeClone() const override { return netObject->GetPropBool(prop::FacadePlayerClone); }
  virtual bool IsPlayer() const { return false; }
  virtual bool IsNeutrality() const { return false; }  // nobody's enemy

  // ---- whom it means, and the ring below that one
  Ref<BaseEntity> Target() const { return currentTarget_; }
  Vec3 CurrentTargetPosition() const { return currentTargetPosition_; }  // when it was chosen
  bool isLockTarget() const { return lockedTarget_ > 0; }  // lasting
  bool SelectTarget(int64_t id);  // of the main player alone; companions cannot be chosen
  void SelectTarget(Ref<BaseEntity> target);
  void UnTarget();
  void RequestSelectTarget(int64_t id, bool lock);  // the server answers with the property "Target"
  int64_t UpdateAttackTarget(bool ignoreCurrent);   // asks for the nearest enemy; its id, or 0
  float selectTargetDistance = 20;                  // metres; a target farther away is given up

  // ---- what only players have; others take no notice
  virtual void SetWeaponState(bool) {}  // in its hands, or out of sight
  virtual void SetWeaponColor(Color) {}
  virtual void UnsetWeaponColor(Color) {}
  virtual void SetWingAnimState(bool) {}  // whether they beat
  virtual void IsDefense(bool) {}         // its guard up
  virtual Ref<MountEntity> GetMountEntity() const { return nullptr; }
  virtual void StayInSaddle() {}  // whoever is pushed or pulled takes the mount along

  void SetTriggerRadius(float radius) { Triggers()->SetRadius(radius); }  // lasting
  Ref<EntityTriggerListener> Triggers();  // who comes near

 protected:
  // The steps of the set-up, in their order. A model that does not come is no fault of theirs.
  virtual Routine OnSetupAvatar() = 0;      // ends with SetAvatar
  virtual void OnSetupLayer() = 0;
  virtual Routine OnSetupController() = 0;  // ends with SetAnimatorController; only for a figure that can move
  virtual void OnSetupMovementMode() = 0;
  virtual void OnReady();
  virtual void OnReadyUpdate() {}           // every frame from then on
  virtual void OnRemove();                  // once, whatever ends it

  virtual void OnPropertyChange(const std::string& name, const Variant& now);
  virtual void RefreshDeadState(int dead);

  void InitTarget() {
    if (IsMainPlayer()) SelectTarget(netObject->Get(prop::Target));
  }
  void SetupController() { StartRoutine(OnSetupController()); }  // again, for another one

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
  Ref<EffectObject> selectEffectObject_;  // below this one, while another means it
  bool ended_ = false;
};
