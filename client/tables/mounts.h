#pragma once
#include "core/config/loader_of.h"

// A mount at one of its stages.
struct MountAttributeCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(std::string, Script);
  FIELD(int, Type);
  FIELD(std::string, Photo);
  FIELD(int, Color);  // 99: not for players
  FIELD(int, RankLevel);
  FIELD(int, Level);
  FIELD(int, MaxLevel);
  FIELD(int64_t, AddProp0);
  FIELD(int64_t, AddProp1);
  FIELD(int64_t, AddProp2);
  FIELD(int64_t, AddProp3);
  FIELD(std::string, ModelName);
  FIELD(std::string, MatResource);
  FIELD(std::string, ControllerName);
  FIELD(int, MountEffect);  // shown when somebody mounts
  FIELD(std::string, UpgradeExp);
  FIELD(int, UseSkin);  // 1: its materials are assets of their own
  FIELD(int, Activate);
  FIELD(int, NeedItem);
  FIELD(int, FormulaID);
  FIELD(int, EffectID);  // on it all the time
  FIELD(int, RidingType);  // 1 and more: it flies
  FIELD(float, RidingHeight);  // where the camera looks; 0: as at a walker
  FIELD(float, FreeStandTime);  // seconds between idle variations
};
class MountAttributeCfgLoader : public LoaderOf<MountAttributeCfg, "mount_attribute_cfg"> {
 public:
  std::vector<int> GetAllID() const;  // of those for players
};

// A mount's other look, which can be ridden like a mount.
struct MountSkinCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(std::string, Script);
  FIELD(int, Type);
  FIELD(std::string, Photo);
  FIELD(int, Color);
  FIELD(int, ActiveID);
  FIELD(int, ActiveDay);
  FIELD(int64_t, AddProp0);
  FIELD(int64_t, AddProp1);
  FIELD(int64_t, AddProp2);
  FIELD(int64_t, AddProp3);
  FIELD(int, Passiveskill);
  FIELD(std::string, ModelName);
  FIELD(std::string, MatResource);
  FIELD(std::string, ControllerName);
  FIELD(std::string, MountEffect);
  FIELD(std::string, ItemFunctionTips);
  FIELD(int, Activate);
  FIELD(int, RidingType);
  FIELD(int, UseSkin);
  FIELD(float, RidingHeight);
  FIELD(int, EffectID);
};
class MountSkinCfgLoader : public LoaderOf<MountSkinCfg, "mount_skin_cfg"> {
 public:
  int ConfigByModelName(int model) const;  // the first whose model has this number for a name, or 0
};

struct MountFormulaCfg {  // what a level adds
  FIELD(int, ID);
  FIELD(std::string, Level);
  FIELD(int, UpgradeValue0);  // health
  FIELD(int, UpgradeValue1);  // attack
  FIELD(int, UpgradeValue2);  // defence
  FIELD(int, ConsumeItem);
  FIELD(int, RankLevel);
  FIELD(int, NextRankID);
};
using MountFormulaCfgLoader = LoaderOf<MountFormulaCfg, "mount_formula_cfg">;

// A skill of mounts at one of its levels. The rows of an id follow one another, the first for a skill that
// is not learned yet.
struct MountSkillCfg {
  FIELD(int, ID);
  FIELD(int, SkillID);  // 0: not learned
  FIELD(std::string, Name);
  FIELD(int, NeedRank);
  FIELD(std::string, ActiveID);  // what it costs: "item,count"
  FIELD(int, NextSkillID);
};
class MountSkillCfgLoader : public GroupsOf<MountSkillCfg, "mount_skill_cfg"> {
 public:
  int GetSkillMaxLevel(int skill) const;  // 0 for an unknown one
  using GroupsOf::GetConfig;  // a skill's rows, by its ID
  Row<MountSkillCfg> GetConfig(int skill, int level) const;  // level 0: the row that leads to it
};

struct MountUpCfg {  // the stages that a mount goes through
  FIELD(int, ID);
  FIELD(int, ConsumeItem);
  FIELD(int, RankLevel);
  FIELD(int, NextRankID);  // below 1 at the last one
};
class MountUpCfgLoader : public LoaderOf<MountUpCfg, "mount_up_cfg"> {
 public:
  bool IsMax(int id) const { return id == (rows_.Last() ? rows_.Last()->ID : 0); }
};
