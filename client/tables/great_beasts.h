#pragma once  // To know great beasts, what they ask of their gear, and what its levels take and give: BeastMainCfgLoader, BeastPiece
#include "tables/companion_gear.h"

struct BeastMainCfg {
  struct ColorInfo {
    FIELD(int, index);  // a place of its gear
    FIELD(int, color);  // the lowest quality that it puts up with there
  };
  NAMES(int, ID, "name_*");
  NAMES(std::string, Photo, "picture");
  FIELD(int, Color);
  SOURCE_FIELD(std::string, CallLimit);  // "place,quality;place,quality"
  SOURCE_NAMES(std::string, BaseProp, "bonus,");
  SOURCE_NAMES(std::string, SkillList, "skill,");
  NAMES(std::string, FaceID, "picture");
  FIELD(std::string, Name);
  FIELD(std::string, Script);
  FIELD(int, callLimitStrLength);
  FIELD(std::vector<ColorInfo>, callLimitList);
  FIELD(std::vector<int64_t>, baseProp);
  FIELD(std::vector<int>, skillList);
  void Init();
  int LeastColor(int place) const;
};
using BeastMainCfgLoader = LoaderOf<BeastMainCfg, "beast_main_cfg">;

// A piece of a beast's gear: how it grows with what is fed to it.
struct BeastPiece {
  Row<EquipMainCfg> row;
  Row<BeastEquipPropCfg> growth;
  explicit BeastPiece(int equipment);
  explicit operator bool() const { return row && growth; }

  int Need(int level) const;  // for the next one; 0: there is none
  int Bonus(int level) const;  // to the first property that it gives
  struct Level {
    int level = 0, exp = 0;
  };
  Level Fed(Level now, int experience) const;
  // Whether it pays to let food count twice: not when once is enough for the highest level.
  bool TakesTwice(Level now, int experience) const;
};
