#pragma once  // To know the floors of the tower of trials, what opens on them, and which one is next: LaoJunCloneCfgLoader
#include "core/config/loader_of.h"
#include "tables/things.h"

// Floors follow one another in their order, whatever tower they stand in: their ids are events, each one more than the
// one before.
struct LaoJunCloneCfg {
  struct ItemDes {
    FIELD(int, ID);
    FIELD(int64_t, Count);
    operator ThingCount() const { return {ID, Count}; }
  };
  NAMES(int, ID, "event");
  FIELD(int, TaType);  // the tower, from 1
  FIELD(int, FloorNum);  // in it
  NAMES(std::string, Text1, "text");  // keys: the name of the tower,
  NAMES(std::string, Text2, "text");  // where the player is,
  NAMES(std::string, Text3, "text");  // what he has passed,
  NAMES(std::string, Text4, "text");  // and where something opens; {0} is a floor in each
  SOURCE_NAMES(std::string, ItemShow, "prize,count;");  // what it pays
  FIELD(int, UnlockType);  // 0: nothing opens there; else the place of the equipment,
  FIELD(int, EquipLevel);  // and from which level on
  FIELD(std::vector<ItemDes>, ItemList);

  void Init();
};
class LaoJunCloneCfgLoader : public LoaderOf<LaoJunCloneCfg, "laojundaochang_cfg"> {
 public:
  using Floors = std::vector<Row<LaoJunCloneCfg>>;
  int GetMinTower(int floor) const;  // the first one above it; 0 at the top
  Row<LaoJunCloneCfg> GetLaoJunDataByID(int floor) const { return GetConfig(floor); }
  Floors GetSameTowerDataByType(int tower) const;  // below 1: of the first
  // The next floor, from that one on, where something opens.
  Row<LaoJunCloneCfg> GetCloseUnLockTaCfg(int tower, int floor) const;
  std::vector<int> GetStartAndEndID() const;  // all floors
};

struct LaoJunRuleCfg {
  NAMES(int, ID, "event");  // a floor
  NAMES(int, RuleID, "any");  // what the server wants to hear with it
};
class LaoJunRuleCfgLoader : public LoaderOf<LaoJunRuleCfg, "laojun_rule_cfg"> {
 public:
  Row<LaoJunRuleCfg> GetRuleByID(int floor) const { return GetConfig(floor); }
};
