#pragma once
#include "core/config/loader_of.h"

// Those who go with a player: beauties, pets, and wings.
constexpr int GuestLevel = 4;  // of who comes for some days, each time

struct CommonModelCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(std::string, Script);
  FIELD(std::string, ModelName);
  FIELD(std::string, Controller);
  FIELD(float, MoveSpeed);
  FIELD(float, IsFly);  // how high it hovers, in metres
  FIELD(int, AttackID);
  FIELD(int, REC_combo_skill_rec);
  FIELD(int, ActiveID);
  FIELD(std::string, FosterID);
  FIELD(int, NeddActive);
  FIELD(int, NPCType);  // 1 beauty, 2 pet, 3 wings
  FIELD(int, Sex);
  FIELD(std::string, Photo);
  FIELD(int, Level);
  FIELD(int, WingEffects);
  FIELD(int, UnlockEquip);
  FIELD(int, color);
  FIELD(int, PassiveSkill);
  FIELD(int, UpLevelID);
  FIELD(int, UpLevel);
  FIELD(std::string, Effect);
  FIELD(int, IsAddTime);
  FIELD(int, GrowthItem);
  FIELD(int, UnlockType);
  FIELD(std::string, UnlockText);
  FIELD(int, Activate);
  SOURCE_FIELD(std::string, SkillBag);  // "501,502", in the order in which they open
  SOURCE_FIELD(std::string, ActiveSkillBag);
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
  int ConfigByModelName(int model) const;  // the first whose model has this number for a name, or 0

 private:
  Rows OfType(int type) const;
};
