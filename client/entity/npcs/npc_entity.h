#pragma once
#include "entity/base/base_entity.h"
#include "entity/looks/skin.h"

struct NpcCfg;

// Everything in the npc table that doesn't look like a player: NPCs, monsters, bosses, carts and flags.
class NpcEntity : public BaseEntity {
 public:
  bool IsNeutrality() const override;  // true for NPCs to talk to

 protected:
  Routine OnSetupAvatar() override;
  void OnSetupLayer() override;
  Routine OnSetupController() override;
  void OnSetupMovementMode() override;
  void OnSetupShadowQuality() override;
  void OnReady() override;
  void OnRemove() override;
  void OnPropertyChange(const std::string& name, const Variant& now) override;
  void RefreshDeadState(int dead) override;

  void InitSkillIndex() override;
  void SetupSkillActions() override;
  void UnsetupSkillActions() override;

 private:
  Row<NpcCfg> Config() const;
  void ChooseSkin();
  Routine PlayDeath(int dead);
  void OnComboChange(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) {
    SetSkillActionRecordChange(true);
  }

  Skin body_{"body"}, head_{"head"};
  EffectSet clothEffects_;
};
