#pragma once
#include "entity/base/base_entity.h"
#include "entity/looks/skin.h"
#include "entity/players/player_drugs.h"
#include "entity/players/worn_gear.h"

class PetEntity;
class SmartBase;
class SmartArgs;

ENUM(ContributionEnum, Contribution = 1, Contributioned = 2);

// A player, or an NPC that looks like one: a skeleton with skins for body and head, with weapons, wings and clothes, a
// mount and a pet.
class PlayerEntity : public BaseEntity {
 public:
  bool IsPlayer() const override { return true; }
  Vec3 CameraAimPosition() const override;
  Ref<Node> FindBindPoint(std::string_view name) override;  // also finds nodes of the weapons
  void ApplyOnRenderers(Callback<bool(Ref<Renderer>)> function) override;

  void RushTo(Vec3 point);  // a short dash; only works while running

  // ---- clothes, weapons and wings, from rows of the equipment table
  void EquipWeapon(int equipment);
  void UnequipWeapon() { weapons_.Remove(); }
  void SetWeaponState(bool show) override {
    isArmed_ = show;
    ShowWeapons();
  }
  void SetWeaponLayer(std::string_view layer, bool reset) { weapons_.SetLayer(layer, reset); }
  void SetWeaponColor(Color color) override { weapons_.AddTint(color); }
  void UnsetWeaponColor(Color color) override { weapons_.RemoveTint(color); }
  void EquipWing(int equipment);
  void UnequipWing() { EffectManager::Stop(equippedWing_); }
  void SetWingAnimState(bool runs) override;
  void SetWingLayer(std::string_view layer) {
    if (equippedWing_) equippedWing_->SetLayerName(layer);
  }
  // Shows the clothes in the player's properties. For a hidden player it only loads them; call it again when showing
  // the player.
  void WearClothes();
  void ChangeHead(const std::string& skin) {
    head_.Want(skin);
    StartRoutine(Dress());
  }
  void ChangeBody(const std::string& skin) {  // lasting
    body_.Want(skin);
    StartRoutine(Dress());
  }
  void ChangePlayerShader(const std::string& shader);
  void UpdatePlayerMaterial();  // adds a bright rim while something blocks the camera's view
  // For panels that show the player: uses a real shadow instead of a spot.
  bool ForceHighQuality() const { return forceHighQuality_; }
  void ForceHighQuality(bool force);

  // ---- mount and pet
  bool isRiding() const { return netObject->Get(prop::MountFacadeState) == 1; }
  void CreateMount(int mount);
  void DestroyMount();
  void ChangeMountMode();  // lasting
  Ref<MountEntity> GetMountEntity() const override { return mountEntity_; }
  void StayInSaddle() override;
  float lookAtHeight() const { return lookAtHeight_; }  // how high the camera looks; 0: as high as for a walking player
  void lookAtHeight(float height) { lookAtHeight_ = height; }
  void CreatePetEntity(int pet);
  void DestroyPetEntity();
  Ref<PetEntity> GetPetEntity() const { return petEntity_; }

  // ---- automatic behaviour: a behaviour tree by its ID, such as 100001 to fight
  bool RunningSmart(int tree);  // returns false if there is no such tree
  void StopSmart();
  bool HasSmart() const { return bool(currentSmart_); }
  bool SameSmart(int tree) const;

  // ---- states
  bool IsFighting() const { return isFightState_; }
  void IsFighting(bool fights) { isFightState_ = fights; }
  void SetFightState(bool fights);  // also shows it
  bool IsDefense() const { return isDefense_; }
  void IsDefense(bool holds) override;
  bool isImdiateCancel = false;  // the player released the guard button at once
  // True for a second after the client has asked for the guard, because the server may refuse it or not reply.
  bool IsBeginUseDef() const { return FrameClock::Now() < guardBegins_; }
  void IsBeginUseDef(bool begins) { guardBegins_ = begins ? FrameClock::Now() + 1 : 0; }
  bool IsContributioning() const { return isContributioning_; }
  void IsContributioning(bool does);  // passing on strength to another player
  void RequestContribution(int64_t role, ContributionEnum kind);
  void AcceptContribution(int64_t role, int relation);
  void RefuseContribution(int64_t role);

 protected:
  Routine OnSetupAvatar() override;
  void OnSetupLayer() override;
  Routine OnSetupController() override;
  void OnSetupMovementMode() override;
  void OnSetupShadowQuality() override;
  void OnReady() override;
  void OnReadyUpdate() override;
  void OnRemove() override;
  void OnPropertyChange(const std::string& name, const Variant& now) override;

  void InitSkillIndex() override;
  void SetupSkillActions() override;
  void UnsetupSkillActions() override;
  void OnStartSkill() override;
  void OnEndSkill() override;

 private:
  int Prop(std::string_view name) const { return netObject->GetPropInt(name); }
  // Returns the fashion item if there is one, otherwise the worn piece.
  int Worn(std::string_view fashion, std::string_view own) const;
  std::string ControllerName();

  void OnBodyChange();
  Routine Dress();
  void SetWingShadow();
  void ShowWeapons() { weapons_.Show(isArmed_); }
  void PlaySkillEffect();
  void LeaveTrail();

  void RefreshMount();
  void UpdateMovementMode();
  void SetCameralookHeight(float height);
  void UpdateHPWarning();
  Routine ShowContribution();
  void BecomeMainPlayer();
  void OnShortcutChange(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&);
  void OnPartLevelChange(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&);
  int WeaponLevel() const;

  Skin body_{"body"}, head_{"head"};
  std::string controller_;  // the controller that was loaded
  WornGear weapons_{this};
  bool isArmed_ = true;
  Ref<EffectObject> equippedWing_;
  EffectSet clothEffects_, skillEffects_;
  std::string clothEffectList_;
  std::string shader_ = "Rivi03/Player";
  bool forceHighQuality_ = false;
  std::deque<Ref<EffectObject>> trail_;  // the effects that a fashion item for the feet leaves behind
  double trailTime_ = 0;
  Vec3 trailPosition_{0};

  Ref<MountEntity> mountEntity_;
  bool mountStateDirty_ = false;  // the movement mode must still change
  Ref<EffectObject> mountEffectObject_;
  float lookAtHeight_ = 0;
  Ref<PetEntity> petEntity_;

  Ref<SmartBase> currentSmart_;
  Ref<SmartArgs> smartArgs_;
  std::optional<PlayerDrugs> drugs_;  // automatic potions, for the main player only
  Ref<EffectObject> warningEffectObject_;
  int updateTargetCount_ = 0;

  bool isFightState_ = false, isDefense_ = false, isContributioning_ = false;
  double lastSkillStart_ = 0, guardBegins_ = 0;
  Color skillWeaponColor_;
  Ref<EffectObject> contributionEffect_;
};
