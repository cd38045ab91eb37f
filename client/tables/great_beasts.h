#pragma once  // To know beasts, and the equipment that each needs: BeastMainCfgLoader
// To know how a piece of a beast's equipment grows: BeastPiece
#include "tables/companion_gear.h"

struct BeastMainCfg {
  struct ColorInfo {
    FIELD(int, index);  // the place of a piece
    FIELD(int, color);  // the lowest quality accepted there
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

// A piece of a beast's equipment. It gains levels when the player feeds it items.
struct BeastPiece {
  Row<EquipMainCfg> row;
  Row<BeastEquipPropCfg> growth;
  explicit BeastPiece(int equipment);
  explicit operator bool() const { return row && growth; }

  int Need(int level) const;  // the experience for the next level; 0 at the highest
  int Bonus(int level) const;  // added to its first property
  struct Level {
    int level = 0, exp = 0;
  };
  Level Fed(Level now, int experience) const;
  // True if food that counts double is worth its price: not if single food is enough for the highest level.
  bool TakesTwice(Level now, int experience) const;
};
