#pragma once
#include "core/config/loader_of.h"

// A stage of a mount.
struct MountAttributeCfg {
  NAMES(int, ID, "name_*");
  FIELD(std::string, Name);
  FIELD(std::string, Script);
  FIELD(int, Type);
  NAMES(std::string, Photo, "picture");
  FIELD(int, Color);                  // 99: not for players
  FIELD(int, RankLevel);
  FIELD(int, Level);
  FIELD(int, MaxLevel);
  NAMES(int64_t, AddProp0, "bonus");
  NAMES(int64_t, AddProp1, "bonus");
  NAMES(int64_t, AddProp2, "bonus");
  NAMES(int64_t, AddProp3, "bonus");
  NAMES(std::string, ModelName, "figure");
  FIELD(std::string, MatResource);
  NAMES(std::string, ControllerName, "movement");
  NAMES(int, MountEffect, "effect");  // shown when the player mounts
  FIELD(std::string, UpgradeExp);
  FIELD(int, UseSkin);                // 1: its materials are separate assets
  FIELD(int, Activate);
  NAMES(int, NeedItem, "thing");
  NAMES(int, FormulaID, "mount_formula_cfg");
  NAMES(int, EffectID, "effect");     // always shown on it
  FIELD(int, RidingType);             // 1 and more: it flies
  FIELD(float, RidingHeight);         // the height at which the camera looks; 0: as for a walking player
  FIELD(float, FreeStandTime);        // seconds between idle variations
};
class MountAttributeCfgLoader : public LoaderOf<MountAttributeCfg, "mount_attribute_cfg"> {
 public:
  std::vector<int> GetAllID() const;  // without those that aren't for players
};

// Another look for a mount. The player rides it like a mount.
struct MountSkinCfg {
  NAMES(int, ID, "name_*");
  FIELD(std::string, Name);
  FIELD(std::string, Script);
  FIELD(int, Type);
  NAMES(std::string, Photo, "picture");
  FIELD(int, Color);
  NAMES(int, ActiveID, "thing");
  FIELD(int, ActiveDay);
  NAMES(int64_t, AddProp0, "bonus");
  NAMES(int64_t, AddProp1, "bonus");
  NAMES(int64_t, AddProp2, "bonus");
  NAMES(int64_t, AddProp3, "bonus");
  NAMES(int, Passiveskill, "skill");
  NAMES(std::string, ModelName, "figure");
  FIELD(std::string, MatResource);
  NAMES(std::string, ControllerName, "movement");
  NAMES(std::string, MountEffect, "effect");
  NAMES(std::string, ItemFunctionTips, "text");
  FIELD(int, Activate);
  FIELD(int, RidingType);
  FIELD(int, UseSkin);
  FIELD(float, RidingHeight);
  NAMES(int, EffectID, "effect");
};
class MountSkinCfgLoader : public LoaderOf<MountSkinCfg, "mount_skin_cfg"> {
 public:
  int ConfigByModelName(int model) const;  // the first row whose model has this number as its name, or 0
};

struct MountFormulaCfg {  // the bonuses of a level
  FIELD(int, ID);
  FIELD(std::string, Level);
  FIELD(int, UpgradeValue0);  // health
  FIELD(int, UpgradeValue1);  // attack
  FIELD(int, UpgradeValue2);  // defence
  NAMES(int, ConsumeItem, "thing");
  FIELD(int, RankLevel);
  FIELD(int, NextRankID);
};
using MountFormulaCfgLoader = LoaderOf<MountFormulaCfg, "mount_formula_cfg">;

// A level of a mount's skill. The rows of a skill follow one another; the first is for a skill that isn't learned yet.
struct MountSkillCfg {
  FIELD(int, ID);
  NAMES(int, SkillID, "skill");                 // 0: not learned
  FIELD(std::string, Name);
  FIELD(int, NeedRank);
  NAMES(std::string, ActiveID, "thing,count");  // the price: "item,count"
  NAMES(int, NextSkillID, "skill");
};
class MountSkillCfgLoader : public GroupsOf<MountSkillCfg, "mount_skill_cfg"> {
 public:
  int GetSkillMaxLevel(int skill) const;  // 0 for an unknown skill
  using GroupsOf::GetConfig;  // returns the rows of a skill, by its ID
  Row<MountSkillCfg> GetConfig(int skill, int level) const;  // `level` 0: the row before the skill is learned
};

struct MountUpCfg {  // the order of a mount's stages
  NAMES(int, ID, "mount_attribute_cfg");
  NAMES(int, ConsumeItem, "thing");
  FIELD(int, RankLevel);
  NAMES(int, NextRankID, "mount_up_cfg");  // below 1: this is the last stage
};
class MountUpCfgLoader : public LoaderOf<MountUpCfg, "mount_up_cfg"> {
 public:
  bool IsMax(int id) const { return id == (rows_.Last() ? rows_.Last()->ID : 0); }
};
