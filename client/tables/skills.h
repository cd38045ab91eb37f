#pragma once  // To know a skill, its levels and what it does: FindSkill
#include "core/config/loader_of.h"

ENUM(SPHERE_SHAPE, SPHERE_SHAPE_NONE = -1, SPHERE_SHAPE_BALL = 0, SPHERE_SHAPE_CYLINDER, SPHERE_SHAPE_FAN,
    SPHERE_SHAPE_BOX, SPHERE_SHAPE_SINGLE);

// A skill at one of its levels; each level has an id of its own.
struct SkillMainCfg {
  FIELD(int, ID);
  FIELD(std::string, Script);
  FIELD(int, TargetType);
  FIELD(int, Shape);                      // a SPHERE_SHAPE: the area that it reaches
  FIELD(float, ShapeMin);
  FIELD(float, ShapeX);                   // how far it reaches, or half the width of a box
  FIELD(float, ShapeY);
  FIELD(float, ShapeZ);                   // half the length of a box
  FIELD(int, CoolDownTime);               // milliseconds
  NAMES(int, CoolDownCategory, "any");
  FIELD(int, NoPubCoolDown);              // 1: the cool-down that all skills share does not hold it up
  FIELD(int, ExpendMP);
  FIELD(int, SkillStyle);                 // 0: a step of the normal attack; 6: cast without a target
  FIELD(int, BreakLevel);                 // 0 interrupts any skill, 1 one that may be broken, others none
  NAMES(std::string, SkillIcon, "picture");
  FIELD(int, Element);                    // the profession
  FIELD(int, TargetCount);
  FIELD(int, ObjectType);
  FIELD(std::string, Name);               // as it stands
  FIELD(int, CantRotate);
  FIELD(int, CantMove);                   // 1: one stands still meanwhile
  FIELD(int, HideSelf);
  FIELD(int, ChoiceShape);                // of the mark on the ground: 0 and 1 circle, 2 sector, 3 rectangle
  FIELD(float, ChoiceSphereX);
  FIELD(float, ChoiceSphereZ);
  FIELD(int, SkillEffect);                // shown on players who have it among their first three skills
  NAMES(std::string, Effect, "effect,");  // "3100021,3100022": on whoever begins it
  FIELD(float, AngularSpeed);
  FIELD(std::string, WeaponColor);        // "r,g,b,a": tints while it runs
  FIELD(std::string, EntityColor);
  FIELD(float, LockTime);                 // share of its time after which it may be broken
  FIELD(int, NeedLock);                   // 1: needs a target
  FIELD(int, FightStyle);                 // 0 for enemies, 1 for friends, others for nobody
  FIELD(int, Flag);
  NAMES(int, SkillBook, "thing");
  FIELD(int, Level);
  NAMES(int, NextSkill, "skill");         // the next level
  FIELD(int, BaseSkill);                  // the same for all levels
  FIELD(int, NeedRank);
  FIELD(int, SkillUseType);               // what its button does
  FIELD(int, CheckDistance);              // 1: one walks into its reach first
};

struct SkillActionCfg {  // what is played for it
  FIELD(int, ID);
  FIELD(std::string, Action0);
  FIELD(std::string, Action1);
  FIELD(std::string, Action2);
  FIELD(std::string, Action3);
  FIELD(std::string, Action4);
  std::vector<std::string> Actions() const { return {Action0, Action1, Action2, Action3, Action4}; }
  std::vector<std::string> ActionList;  // those that are not empty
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

struct SkillUpdateCfg {  // what a level of a skill adds to its owner
  NAMES(int, SkillID, "skill");
  NAMES(int, ShowSkillID, "skill");  // several skills may be shown as one
  FIELD(int, SkillLevel);
  FIELD(std::string, SkillProperty1);
  FIELD(float, SkillValue1);
  FIELD(std::string, SkillProperty2);
  FIELD(float, SkillValue2);
};

// Base of the skill tables that the rule list names, document by document.
template <class T>
class SkillDocuments : public ConfigLoaderBase {
 public:
  const auto& GetData() const { return rows_.Entries(); }

 protected:
  void ReadListed(RuleListType list, const std::string& table);
  virtual void ReadRow(T& row) { rows_.Set(row.ID, std::move(row)); }
  Row<T> Find(int id, const char* kind) const;  // says so when a skill is missing; 0 is none
  TableOf<int, T> rows_;
};

class SkillMainCfgLoader : public SkillDocuments<SkillMainCfg> {
 public:
  void OnLoad() override { ReadListed(RuleListType::SKILL_MAIN, "skill_main"); }
  Row<SkillMainCfg> GetValue(int skill) const { return Find(skill, "main"); }
  bool Has(int skill) const { return bool(rows_.Find(skill)); }  // for who asks what an id is
  std::vector<int> GetKeys() const;
  std::vector<Row<SkillMainCfg>> GetSkillMainCfgs(int profession, int style) const;
  std::vector<Row<SkillMainCfg>> GetSkillMainCfgs(int style) const;
  int GetMaxSkillID(int baseSkill) const;  // its highest level; 0 when there is none
  bool NeedTarget(int skill) const;  // lasting
  bool GetSkillFightType(int skill) const;  // lasting: whether it is for others than enemies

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
  Row<SkillUpdateCfg> GetSkillOther(int skill, int level) const;  // the other one that is shown as this one

 private:
  void ReadRow(SkillUpdateCfg& row);
  using Key = std::pair<int, int>;  // skill and level
  TableOf<Key, SkillUpdateCfg> rows_, shown_;
};

// The skills that a monster begins with.
class ComboSkillRecLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadRecConfig("combo_skill_rec", {this, &ComboSkillRecLoader::ReadRecord}, "any,skill"); }
  Row<Records> GetConfig(std::string_view id) const { return records_.Find(id); }

 private:
  void ReadRecord(const std::string& id, Records& rows) { records_.Set(id, rows); }
  TableOf<std::string, Records> records_;
};

Row<SkillMainCfg> FindSkill(int skill);  // none without such a skill
std::string SkillIcon(int skill);      // the name of its picture, or ""
