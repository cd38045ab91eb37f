#pragma once
#include "core/config/loader_of.h"

// Meridians of the body: each is opened once, and then strengthened level by level.
struct PulseMainCfg {
  FIELD(int, ID);                             // 1 to 8
  FIELD(std::string, OpenCondition);          // ",20": the second part is for its text
  FIELD(int, MaxLevel);
  NAMES(int, AddProp1, "bonus");              // packed properties, at level 1
  NAMES(int, AddProp2, "bonus");
  NAMES(int, UpGradeID, "pulse_strong_cfg");  // its steps
  FIELD(int, UpUnderstand);
};
using PulseMainCfgLoader = LoaderOf<PulseMainCfg, "pulse_main_cfg">;

struct AddRateItem {  // something that makes a step more likely to succeed
  int item_id = 0, item_count = 0;
  std::string add_rate;  // "5%"
  float rate = 0;        // 0.05
};
struct PulseStrongCfg {  // from a level to the next
  FIELD(int, ID);
  FIELD(int, Level);
  NAMES(int, UpCapitalType, "currency");
  NAMES(int, NeedLevel, "level");                     // of the player
  FIELD(std::string, UpgradeCapitalValue);            // a formula with "Level"
  NAMES(int, UpgradeProp1, "bonus");                  // packed: how much it adds
  NAMES(int64_t, UpgradeProp2, "bonus");
  FIELD(float, SuccessRate);                          // 0.5: every second time
  NAMES(std::string, UpItem, "thing,count,number;");  // "20210001,2,0.05": an item, how many, and what they add to that
  std::vector<AddRateItem> RateItems() const;
};
class PulseStrongLoader : public GroupsOf<PulseStrongCfg, "pulse_strong_cfg"> {
 public:
  Row<PulseStrongCfg> GetConfig(int steps, int level) const;  // none at the last level
};
