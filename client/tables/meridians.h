#pragma once
#include "core/config/loader_of.h"

// The meridians of the body. The player opens each once, and then raises its level.
struct PulseMainCfg {
  FIELD(int, ID);                             // 1 to 8
  FIELD(std::string, OpenCondition);          // ",20": the second part is the level named in its text
  FIELD(int, MaxLevel);
  NAMES(int, AddProp1, "bonus");              // packed properties at level 1
  NAMES(int, AddProp2, "bonus");
  NAMES(int, UpGradeID, "pulse_strong_cfg");  // its steps
  FIELD(int, UpUnderstand);
};
using PulseMainCfgLoader = LoaderOf<PulseMainCfg, "pulse_main_cfg">;

struct AddRateItem {  // an item that improves the chance of a step
  int item_id = 0, item_count = 0;
  std::string add_rate;  // "5%"
  float rate = 0;        // 0.05
};
struct PulseStrongCfg {  // the step from a level to the next one
  FIELD(int, ID);
  FIELD(int, Level);
  NAMES(int, UpCapitalType, "currency");
  NAMES(int, NeedLevel, "level");                     // of the player
  FIELD(std::string, UpgradeCapitalValue);            // a formula with "Level"
  NAMES(int, UpgradeProp1, "bonus");                  // a packed property: the increase
  NAMES(int64_t, UpgradeProp2, "bonus");
  FIELD(float, SuccessRate);                          // 0.5: half of the attempts succeed
  // An item, its count and the chance that it adds: "20210001,2,0.05".
  NAMES(std::string, UpItem, "thing,count,number;");
  std::vector<AddRateItem> RateItems() const;
};
class PulseStrongLoader : public GroupsOf<PulseStrongCfg, "pulse_strong_cfg"> {
 public:
  Row<PulseStrongCfg> GetConfig(int steps, int level) const;  // none at the last level
};
