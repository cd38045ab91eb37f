#pragma once  // To know a skill, its levels and what it does: FindSkill
#include "core/config/loader_of.h"

ENUM(SPHERE_SHAPE, SPHERE_SHAPE_NONE = -1, SPHERE_SHAPE_BALL = 0, SPHERE_SHAPE_CYLINDER, SPHERE_SHAPE_FAN,
    SPHERE_SHAPE_BOX, SPHERE_SHAPE_SINGLE);

// A level of a skill. Each level has an ID of its own.
struct SkillMainCfg {
  FIELD(int, ID);
  FIELD(std::string, Script);
  FIELD(int, TargetType);
  FIELD(int, Shape);                      // a SPHERE_SHAPE: the area that the skill hits
  FIELD(float, ShapeMin);
  FIELD(float, ShapeX);                   // the range, or half the width of a box
  FIELD(float, ShapeY);
  FIELD(float, ShapeZ);                   // half the length of a box
  FIELD(int, CoolDownTime);               // in milliseconds
  NAMES(int, CoolDownCategory, "any");
  FIELD(int, NoPubCoolDown);              // 1: ignores the cool-down that all skills share
  FIELD(int, ExpendMP);
  FIELD(int, SkillStyle);                 // 0: a step of the normal attack; 6: cast without a target
  FIELD(int, BreakLevel);  // 0 interrupts any skill, 1 only skills that may be interrupted, others none
  NAMES(std::string, SkillIcon, "picture");
  FIELD(int, Element);  // the profession
  FIELD(int, TargetCount);
  FIELD(int, ObjectType);
  FIELD(std::string, Name);  // the text itself, not a key
  FIELD(int, CantRotate);
  FIELD(int, CantMove);  // 1: the player can't move during the skill
  FIELD(int, HideSelf);
  FIELD(int, ChoiceShape);  // the shape of the mark on the ground: 0 and 1 circle, 2 sector, 3 rectangle
  FIELD(float, ChoiceSphereX);
  FIELD(float, ChoiceSphereZ);
  FIELD(int, SkillEffect);  // shown on players who have the skill among their first three
  NAMES(std::string, Effect, "effect,");  // shown on the caster at the start: "3100021,3100022"
  FIELD(float, AngularSpeed);
  FIELD(std::string, WeaponColor);  // "r,g,b,a": the colour of the weapon during the skill
  FIELD(std::string, EntityColor);
  FIELD(float, LockTime);  // the share of its duration after which it can be interrupted
  FIELD(int, NeedLock);  // 1: needs a target
  FIELD(int, FightStyle);  // 0 for enemies, 1 for friends, others for nobody
  FIELD(int, Flag);
  NAMES(int, SkillBook, "thing");
  FIELD(int, Level);
  NAMES(int, NextSkill, "skill");  // the next level
  FIELD(int, BaseSkill);  // the same for all levels
  FIELD(int, NeedRank);
  FIELD(int, SkillUseType);  // what its button does
  FIELD(int, CheckDistance);  // 1: the player walks into range first
};

struct SkillActionCfg {  // the animations of a skill
  FIELD(int, ID);
  FIELD(std::string, Action0);
  FIELD(std::string, Action1);
  FIELD(std::string, Action2);
  FIELD(std::string, Action3);
  FIELD(std::string, Action4);
  std::vector<std::string> Actions() const { return {Action0, Action1, Action2, Action3, Action4}; }
  std::vector<std::string> ActionList;  // those that aren't empty
};

struct SkillSphereCfg {
  FIELD(int, ID);
  FIELD(bool, use_defualt);
  FIELD(bool, target);
  FIELD(int, center);
  FIELD(int, shape);
  FIELD(int, obj_type);
  FIELD(int, count);
  FIELD(float, shape_min);
  FIELD(float, shape_x);
  FIELD(float, shape_y);
  FIELD(float, shape_z);
  FIELD(float, delta_x);
  FIELD(float, delta_z);
  FIELD(float, orient);
  FIELD(bool, self);
};

struct SkillUpdateCfg {  // the bonuses that a skill's level gives its owner
  NAMES(int, SkillID, "skill");
  NAMES(int, ShowSkillID, "skill");  // the skill that is shown instead; several skills can share one
  FIELD(int, SkillLevel);
  FIELD(std::string, SkillProperty1);
  FIELD(float, SkillValue1);
  FIELD(std::string, SkillProperty2);
  FIELD(float, SkillValue2);
};

// Base class of the skill tables. The rule list names their documents.
template <class T>
class SkillDocuments : public ConfigLoaderBase {
 public:
  const auto& GetData() const { return rows_.Entries(); }

 protected:
  void ReadListed(RuleListType list, const std::string& table);
  virtual void ReadRow(T& row) { rows_.Set(row.ID, std::move(row)); }
  Row<T> Find(int id, const char* kind) const;  // logs a missing skill; 0 means none
  TableOf<int, T> rows_;
};

class SkillMainCfgLoader : public SkillDocuments<SkillMainCfg> {
 public:
  void OnLoad() override { ReadListed(RuleListType::SKILL_MAIN, "skill_main"); }
  Row<SkillMainCfg> GetValue(int skill) const { return Find(skill, "main"); }
  bool Has(int skill) const { return bool(rows_.Find(skill)); }  // true if `skill` is the ID of a skill
  std::vector<int> GetKeys() const;
  std::vector<Row<SkillMainCfg>> GetSkillMainCfgs(int profession, int style) const;
  std::vector<Row<SkillMainCfg>> GetSkillMainCfgs(int style) const;
  int GetMaxSkillID(int baseSkill) const;  // the highest level of a skill, or 0
  bool NeedTarget(int skill) const;  // lasting
  // Lasting: returns true if the skill is for friends or nobody, not for enemies.
  bool GetSkillFightType(int skill) const;

 private:
  void ReadRow(SkillMainCfg& row) override;
  struct Level {
    int skill, level;
  };
  TableOf<int, std::vector<Level>> levels_;  // by base skill
};

class SkillActionCfgLoader : public SkillDocuments<SkillActionCfg> {
 public:
  void OnLoad() override { ReadListed(RuleListType::SKILL_ACTION, "skill_action"); }
  Row<SkillActionCfg> GetValue(int skill) const { return Find(skill, "action"); }
  const std::vector<std::string>& GetActionList(int skill) const;

 private:
  void ReadRow(SkillActionCfg& row) override;
};

class SkillSphereLoader : public SkillDocuments<SkillSphereCfg> {
 public:
  void OnLoad() override { ReadListed(RuleListType::SKILL_SPHERE, "skill_sphere"); }
  Row<SkillSphereCfg> GetValue(int id) const { return Find(id, "sphere"); }
};

class SkillUpdateCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadPlain<SkillUpdateCfg>("skill_update_cfg", {this, &SkillUpdateCfgLoader::ReadRow}); }
  Row<SkillUpdateCfg> GetSkillUpdateCfg(int skill, int level) const { return rows_.Find({skill, level}); }
  float GetValue1(int skill, int level) const;  // lasting
  Row<SkillUpdateCfg> GetSkillUpdateCfgNyShowID(int shownSkill, int level) const {
    return shown_.Find({shownSkill, level});
  }
  Row<SkillUpdateCfg> GetSkillOther(int skill, int level) const;  // the other skill that is shown as this one

 private:
  void ReadRow(SkillUpdateCfg& row);
  using Key = std::pair<int, int>;  // skill and level
  TableOf<Key, SkillUpdateCfg> rows_, shown_;
};

// The skills that monsters have from the start.
class ComboSkillRecLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadRecConfig("combo_skill_rec", {this, &ComboSkillRecLoader::ReadRecord}, "any,skill"); }
  Row<Records> GetConfig(std::string_view id) const { return records_.Find(id); }

 private:
  void ReadRecord(const std::string& id, Records& rows) { records_.Set(id, rows); }
  TableOf<std::string, Records> records_;
};

Row<SkillMainCfg> FindSkill(int skill);  // none if there is no such skill
std::string SkillIcon(int skill);  // the name of the picture, or ""
