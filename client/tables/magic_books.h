#pragma once
#include "core/config/loader_of.h"

// Books of magic: the skills that each has, and what its levels cost.
struct MagicBookMain {
  FIELD(int, ID);
  FIELD(std::string, name);
  FIELD(int, Prof);
  FIELD(int, Skill);
};
class MagicBookMainCfgLoader : public LoaderOf<MagicBookMain, "magic_book_main_cfg"> {
 public:
  Row<MagicBookMain> GetMagicBookMainByID(int book) const { return GetConfig(book); }  // lasting
};

struct MagicBookSkill {
  FIELD(int, ID);
  FIELD(int, SkillID);
  FIELD(std::string, name);
  FIELD(int, MaxLevel);
  FIELD(int, UPLevel);
};
class MagicBookSkillCfgLoader : public GroupsOf<MagicBookSkill, "magic_book_skill_cfg"> {
 public:
  Row<std::deque<MagicBookSkill>> GetMagicBookSkillListByID(int book) const { return GetConfig(book); }  // lasting
};

struct MagicBookLevel {
  FIELD(int, ID);
  FIELD(int, Level);
  FIELD(int, CapitalType);
  FIELD(int, CapitalNum);
  FIELD(int, NeedLevel);
  FIELD(float, SuccessRate);
  FIELD(std::string, NeedItem1);
  FIELD(std::string, NeedItem2);
  FIELD(std::string, NeedItem3);
  FIELD(float, UPSuccess1);
  FIELD(float, UPSuccess2);
  FIELD(float, UPSuccess3);
  FIELD(float, Prop);
};
class MagicBookLevelCfgLoader : public GroupsOf<MagicBookLevel, "magic_book_level_cfg"> {
 public:
  Row<MagicBookLevel> GetMagicBookLevelByIdAndLevel(int book, int level) const;
  int GetMaxMagicBookLevelByID(int book) const;  // levels count from 0; 0 for an unknown book

 private:
  void ReadRow(MagicBookLevel& row) override {
    if (!GetMagicBookLevelByIdAndLevel(row.ID, row.Level)) GroupsOf::ReadRow(row);
  }
};
