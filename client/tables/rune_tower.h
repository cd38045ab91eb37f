#pragma once  // To know the floors of the rune towers: RuneTowerCfgLoader
#include "core/config/loader_of.h"

// A floor of the rune towers. It is an event, and IDs continue from tower to tower. The player's property
// "RuneSchedule" is the highest floor cleared.
struct RuneTowerCfg {
  NAMES(int, ID, "event");
  FIELD(int, TaType);                             // the tower, from 1
  FIELD(int, FloorNum);                           // the floor's number in its tower; the eighth is the top
  NAMES(std::string, Text1, "text");
  NAMES(std::string, Text2, "text");
  NAMES(std::string, Text3, "text");
  SOURCE_NAMES(std::string, ItemShow, "thing,");  // the runes that players can find there
  FIELD(std::string, DayPrize);
  NAMES(std::string, describe, "text");           // the name in lists
  FIELD(std::vector<int>, itemShow);

  static constexpr int Top = 8;
  void Init();
};
class RuneTowerCfgLoader : public LoaderOf<RuneTowerCfg, "fuwenta_cfg"> {
 public:
  using Floors = std::vector<Row<RuneTowerCfg>>;  // from the lowest to the top
  Floors GetTowerDataByTower(int tower) const;
  // The floors of the tower that `floor` is in; 0: the first tower; empty for an unknown floor.
  Floors GetTowerDataByID(int floor) const;
  int GetMaxTap() const;  // lasting: returns the number of towers
  int NextAfter(int floor) const;            // 0 after the last floor
};
