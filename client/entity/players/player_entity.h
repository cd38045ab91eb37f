#pragma once
#include "entity/base/base_entity.h"
#include "entity/looks/skin.h"
#include "entity/players/player_drugs.h"
#include "entity/players/worn_gear.h"

class PetEntity;
class SmartBase;
class SmartArgs;

ENUM(ContributionEnum, Contribution = 1, Contributioned = 2);

// Every player character in the world, and whoever looks like one: a skeleton with the skins of a body and
// a head, weapons, wings and clothes; a mount below it, a pet beside it.
class PlayerEntity : public BaseEntity {
 public:
  bool IsPlayer() const override { return true; }
  Vec3 CameraAimPosition() const override;
  Ref<Node> FindBindPoint(std::string_view name) override;  // on its weapons too
  void ApplyOnRenderers(Callback<bool(Ref<Renderer>)> function) override;

  void RushTo(Vec3 point);  // a short dash, from a run only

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
  // as his properties say. While he is hidden they are only fetched: whoever shows him asks for it again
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
  void UpdatePlayerMaterial();  // with a bright rim while something stands in the way of the view
  // Has the shape of its own shadow instead of a spot, for panels that show it.
  bool ForceHighQuality() const { return forceHighQuality_; }
  void ForceHighQuality(bool force);

  // ---- companions
  bool isRiding() const { return netObject->Get(prop::MountFacadeState) == 1; }
  void CreateMount(int mount);
  void DestroyMount();
  void ChangeMountMode();  // lasting
  Ref<MountEntity> GetMountEntity() const override { return mountEntity_; }
  void StayInSaddle() override;
  float lookAtHeight() const { return lookAtHeight_; }  // of the camera; 0: as for a walker
  void lookAtHeight(float height) { lookAtHeight_ = height; }
  void CreatePetEntity(int pet);
  void DestroyPetEntity();
  Ref<PetEntity> GetPetEntity() const { return petEntity_; }

  // ---- what it does by itself: a behaviour tree by its id, 100001 to fight
  bool RunningSmart(int tree);  // false without such a tree
  void StopSmart();
  bool HasSmart() const { return bool(currentSmart_); }
  bool SameSmart(int tree) const;

  // ---- states
  bool IsFighting() const { return isFightState_; }
  void IsFighting(bool fights) { isFightState_ = fights; }
  void SetFightState(bool fights);  // shown, too
  bool IsDefense() const { return isDefense_; }
  void IsDefense(bool holds) override;
  bool isImdiateCancel = false;     // the button for that was let go at once
  // whether it has been asked for a moment ago: the server may refuse it, or never hear of it
  bool IsBeginUseDef() const { return FrameClock::Now() < guardBegins_; }
  void IsBeginUseDef(bool begins) { guardBegins_ = begins ? FrameClock::Now() + 1 : 0; }
  bool IsContributioning() const { return isContributioning_; }
  void IsContributioning(bool does);  // passes on its strength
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
  int Worn(std::string_view fashion, std::string_view own) const;  // fashion goes before what is worn
  std::string ForItsSex(std::string controller) const;
  std::string ControllerName() const;

  void OnBodyChange();
  Routine Dress();
  void ShadeWing();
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
  std::string controller_;  // the one that was loaded
  WornGear weapons_{this};
  bool isArmed_ = true;
  Ref<EffectObject> equippedWing_;
  EffectSet clothEffects_, skillEffects_;
  std::string clothEffectList_;
  std::string shader_ = "Rivi03/Player";
  bool forceHighQuality_ = false;
  std::deque<Ref<EffectObject>> trail_;  // of a fashion for the feet
  double trailTime_ = 0;
  Vec3 trailPosition_{0};

  Ref<MountEntity> mountEntity_;
  bool mountStateDirty_ = false;  // the way of moving has not followed it yet
  Ref<EffectObject> mountEffectObject_;
  float lookAtHeight_ = 0;
  Ref<PetEntity> petEntity_;

  Ref<SmartBase> currentSmart_;
  Ref<SmartArgs> smartArgs_;
  std::optional<PlayerDrugs> drugs_;  // the main player drinks by itself
  Ref<EffectObject> warningEffectObject_;
  int updateTargetCount_ = 0;

  bool isFightState_ = false, isDefense_ = false, isContributioning_ = false;
  double endSkillTime_ = 0, guardBegins_ = 0;
  Color skillWeaponColor_;
  Ref<EffectObject> contributionEffect_;
};
