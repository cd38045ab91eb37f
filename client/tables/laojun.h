#pragma once  // To know the floors of the tower of trials and what they unlock: LaoJunCloneCfgLoader
#include "core/config/loader_of.h"
#include "tables/things.h"

// A floor of the tower of trials. The floors of all towers form one sequence: their IDs are events, numbered without
// gaps.
struct LaoJunCloneCfg {
  struct ItemDes {
    FIELD(int, ID);
    FIELD(int64_t, Count);
    operator ThingCount() const { return {ID, Count}; }
  };
  NAMES(int, ID, "event");
  FIELD(int, TaType);  // the tower, from 1
  FIELD(int, FloorNum);  // the floor's number in its tower
  NAMES(std::string, Text1, "text");  // a key: the name of the tower
  NAMES(std::string, Text2, "text");  // a key: where the player is; {0} is the floor
  NAMES(std::string, Text3, "text");  // a key: the floor that the player has cleared, {0}
  NAMES(std::string, Text4, "text");  // a key: the floor {0} that unlocks something
  SOURCE_NAMES(std::string, ItemShow, "prize,count;");  // the rewards
  FIELD(int, UnlockType);  // the place of equipment that the floor unlocks; 0: none
  FIELD(int, EquipLevel);  // the level from which the place is unlocked
  FIELD(std::vector<ItemDes>, ItemList);

  void Init();
};
class LaoJunCloneCfgLoader : public LoaderOf<LaoJunCloneCfg, "laojundaochang_cfg"> {
 public:
  using Floors = std::vector<Row<LaoJunCloneCfg>>;
  int GetMinTower(int floor) const;  // the next higher floor; 0 at the top
  Row<LaoJunCloneCfg> GetLaoJunDataByID(int floor) const { return GetConfig(floor); }
  Floors GetSameTowerDataByType(int tower) const;  // `tower` below 1: the floors of the first tower
  // The next floor that unlocks something, starting with `floor`.
  Row<LaoJunCloneCfg> GetCloseUnLockTaCfg(int tower, int floor) const;
  std::vector<int> GetStartAndEndID() const;  // the IDs of all floors
};

struct LaoJunRuleCfg {
  NAMES(int, ID, "event");  // a floor
  NAMES(int, RuleID, "any");  // sent to the server when the player enters the floor
};
class LaoJunRuleCfgLoader : public LoaderOf<LaoJunRuleCfg, "laojun_rule_cfg"> {
 public:
  Row<LaoJunRuleCfg> GetRuleByID(int floor) const { return GetConfig(floor); }
};
