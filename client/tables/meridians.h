#pragma once
#include "core/config/loader_of.h"

// Meridians of the body: each is opened once, and then strengthened level by level.
struct PulseMainCfg {
  FIELD(int, ID);                     // 1 to 8
  FIELD(std::string, OpenCondition);  // ",20": the second part is for its text
  FIELD(int, MaxLevel);
  FIELD(int, AddProp1);               // packed properties, at level 1
  FIELD(int, AddProp2);
  FIELD(int, UpGradeID);              // its steps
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
  FIELD(int, UpCapitalType);
  FIELD(int, NeedLevel);                       // of the player
  FIELD(std::string, UpgradeCapitalValue);     // a formula with "Level"
  FIELD(int, UpgradeProp1);                    // packed: how much it adds
  FIELD(int64_t, UpgradeProp2);
  FIELD(float, SuccessRate);                   // 0.5: every second time
  FIELD(std::string, UpItem);                  // "20210001,2,0.05": an item, how many, and what they add to that
  std::vector<AddRateItem> RateItems() const;
};
class PulseStrongLoader : public GroupsOf<PulseStrongCfg, "pulse_strong_cfg"> {
 public:
  Row<PulseStrongCfg> GetConfig(int steps, int level) const;  // none at the last level
};
