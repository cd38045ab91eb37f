#pragma once
#include "core/config/loader_of.h"

// The companions of players: allies, pets and wings.

struct CommonModelCfg {
  NAMES(int, ID, "name_*");
  FIELD(std::string, Name);
  FIELD(std::string, Script);
  NAMES(std::string, ModelName, "figure");
  NAMES(std::string, Controller, "movement");
  FIELD(float, MoveSpeed);
  FIELD(float, IsFly);                            // the height at which it hovers, in metres
  NAMES(int, AttackID, "skill");
  NAMES(int, REC_combo_skill_rec, "combo_skill_rec");
  NAMES(int, ActiveID, "common_growth_upgrade_cfg");
  FIELD(std::string, FosterID);
  FIELD(int, NeddActive);
  NAMES(int, NPCType, "one of 1 2 3");            // 1 ally, 2 pet, 3 wings
  FIELD(int, Sex);
  NAMES(std::string, Photo, "picture");
  FIELD(int, Level);
  NAMES(int, WingEffects, "effect");
  FIELD(int, UnlockEquip);
  FIELD(int, color);
  NAMES(int, PassiveSkill, "skill");
  NAMES(int, UpLevelID, "common_growth_level_cfg");
  FIELD(int, UpLevel);
  NAMES(std::string, Effect, "effect;");
  FIELD(int, IsAddTime);
  NAMES(int, GrowthItem, "thing");
  FIELD(int, UnlockType);
  NAMES(std::string, UnlockText, "text");
  FIELD(int, Activate);
  SOURCE_NAMES(std::string, SkillBag, "skill,");  // "501,502", in the order in which the player can learn them
  SOURCE_NAMES(std::string, ActiveSkillBag, "skill,");
  FIELD(std::vector<std::string>, skillBagArray);
  FIELD(std::vector<std::string>, activeSkillBagArray);

  void Init();
};

class CommonModelCfgLoader : public LoaderOf<CommonModelCfg, "common_mode_cfg", &CommonModelCfg::ID,
                                 TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  using Rows = std::vector<Row<CommonModelCfg>>;
  Rows GetBeauty() const { return OfType(1); }
  Rows GetPet() const { return OfType(2); }
  Rows GetWing() const { return OfType(3); }
  // Lasting: returns the ID of the first row whose model has this number as its name, or 0.
  int ConfigByModelName(int model) const;

 private:
  Rows OfType(int type) const;
};
