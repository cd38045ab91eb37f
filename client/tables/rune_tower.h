#pragma once  // To know the floors of the rune towers, and which one is next: RuneTowerCfgLoader
#include "core/config/loader_of.h"

// A floor is an event; ids run on through all towers. The player's property "RuneSchedule" is the highest one that he
// has cleared.
struct RuneTowerCfg {
  NAMES(int, ID, "event");
  FIELD(int, TaType);                             // the tower, from 1
  FIELD(int, FloorNum);                           // in it, the eighth is the top
  NAMES(std::string, Text1, "text");
  NAMES(std::string, Text2, "text");
  NAMES(std::string, Text3, "text");
  SOURCE_NAMES(std::string, ItemShow, "thing,");  // runes that may be found there
  FIELD(std::string, DayPrize);
  NAMES(std::string, describe, "text");           // its name among others
  FIELD(std::vector<int>, itemShow);

  static constexpr int Top = 8;
  void Init();
};
class RuneTowerCfgLoader : public LoaderOf<RuneTowerCfg, "fuwenta_cfg"> {
 public:
  using Floors = std::vector<Row<RuneTowerCfg>>;  // from the ground up
  Floors GetTowerDataByTower(int tower) const;
  Floors GetTowerDataByID(int floor) const;  // of the tower around it; of the first for 0; none for an unknown one
  int GetMaxTap() const;  // lasting: how many towers there are
  int NextAfter(int floor) const;            // 0: that was the last one
};
