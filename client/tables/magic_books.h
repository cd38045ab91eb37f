/*
 * Loads three tables about magic books. The main table has one row for a book, whereas skills and
 * levels are grouped, so that one book leads to a list of rows. The level loader filters rows
 * while it reads them, because its highest level is derived from the length of the list.
 */
#pragma once
#include "core/config/loader_of.h"

// Magic books: their skills, and the price of their levels.
struct MagicBookMain {
  FIELD(int, ID);
  FIELD(std::string, name);
  FIELD(int, Prof);
  NAMES(int, Skill, "skill");
};
class MagicBookMainCfgLoader : public LoaderOf<MagicBookMain, "magic_book_main_cfg"> {
 public:
  Row<MagicBookMain> GetMagicBookMainByID(int book) const { return GetConfig(book); }  // lasting
};

// Several rows can share an ID, which is the book's; SkillID tells them apart.
struct MagicBookSkill {
  FIELD(int, ID);
  NAMES(int, SkillID, "skill");
  FIELD(std::string, name);
  FIELD(int, MaxLevel);
  FIELD(int, UPLevel);
};
class MagicBookSkillCfgLoader : public GroupsOf<MagicBookSkill, "magic_book_skill_cfg"> {
 public:
  Row<std::deque<MagicBookSkill>> GetMagicBookSkillListByID(int book) const { return GetConfig(book); }  // lasting
};

// ID is the book's, and together with Level it identifies the row.
struct MagicBookLevel {
  FIELD(int, ID);
  FIELD(int, Level);
  NAMES(int, CapitalType, "currency");
  FIELD(int, CapitalNum);
  FIELD(int, NeedLevel);
  FIELD(float, SuccessRate);
  NAMES(std::string, NeedItem1, "thing,count");
  NAMES(std::string, NeedItem2, "thing,count");
  NAMES(std::string, NeedItem3, "thing,count");
  FIELD(float, UPSuccess1);
  FIELD(float, UPSuccess2);
  FIELD(float, UPSuccess3);
  FIELD(float, Prop);
};
class MagicBookLevelCfgLoader : public GroupsOf<MagicBookLevel, "magic_book_level_cfg"> {
 public:
  Row<MagicBookLevel> GetMagicBookLevelByIdAndLevel(int book, int level) const;
  int GetMaxMagicBookLevelByID(int book) const;  // the highest level, counted from 0; 0 for an unknown book

 private:
  // Keeps the first row of each book and level and ignores repeated ones. A duplicate would
  // lengthen the list and make GetMaxMagicBookLevelByID return a level too high.
  void ReadRow(MagicBookLevel& row) override {
    if (!GetMagicBookLevelByIdAndLevel(row.ID, row.Level)) GroupsOf::ReadRow(row);
  }
};
