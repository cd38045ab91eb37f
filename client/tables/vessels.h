#pragma once  // To know the costs and bonuses of charms: HorcruxCfgLoader
#include <array>

#include "core/config/loader_of.h"
#include "tables/property_texts.h"

struct EnchantmentItem {
  FIELD(int, ItemID);
  FIELD(int, ItemCount);
};
struct HorcruxCfg {
  FIELD(int, ID);
  NAMES(std::string, Name, "text");
  NAMES(std::string, Model, "picture");
  NAMES(std::string, LockPicture, "picture");  // shown until the charm is unlocked
  FIELD(int, MaxLevel);
  FIELD(int, Type);  // the class
  NAMES(std::string, Unlock, "1,horcrux_cfg,count | 2,thing,count");  // see HorcruxUnlock
  NAMES(int, PropID, "horcrux_prop_cfg");
  FIELD(int, RPropInitial);
  FIELD(int, RProp1);  // the most that the writing can add to all bonuses, in thousandths
  NAMES(int64_t, RProp2, "bonus");  // a packed property: the bonus of the complete writing
  NAMES(int64_t, RProp3, "bonus");
  NAMES(int64_t, RProp4, "bonus");
  SOURCE_NAMES(std::string, EnchantmentItem, "thing,count;");
  SOURCE_FIELD(std::string, RandomAddRate);
  FIELD(std::vector<::EnchantmentItem>, EnchantmentItems);
  FIELD(std::vector<int>, RandomAddRates);

  void Init();
};
class HorcruxCfgLoader : public LoaderOf<HorcruxCfg, "horcrux_cfg"> {
 public:
  std::vector<int> GetLargeClassList() const;             // the classes
  std::vector<int> GetSmallClassList(int large) const;    // the charms of a class
};

struct HorcruxPropCfg {  // formulas with "HorLevel"
  FIELD(int, PorpID);
  NAMES(int64_t, Prop1, "bonus");
  FIELD(std::string, PropValue1);
  NAMES(int64_t, Prop2, "bonus");
  FIELD(std::string, PropValue2);
  NAMES(int64_t, Prop3, "bonus");
  FIELD(std::string, PropValue3);
  FIELD(std::string, Capital);  // the price of the next level
  NAMES(int, CapitalType, "currency");
  std::vector<PropInfo> At(int level) const;
  int Cost(int level) const;
};
using HorcruxPropCfgLoader = LoaderOf<HorcruxPropCfg, "horcrux_prop_cfg", &HorcruxPropCfg::PorpID>;

// What unlocks a charm: another charm at a certain level, or a number of items.
struct HorcruxUnlock {
  enum Kind { None, Vessel, Gift } kind = None;
  int what = 0, count = 0;
  explicit HorcruxUnlock(const HorcruxCfg& vessel);
};

// All bonuses of a charm at a level. `writing` is in thousandths: the share added to all bonuses, and the shares of
// RProp2 to 4.
std::vector<PropInfo> HorcruxGains(const HorcruxCfg& vessel, int level, const std::array<int32_t, 4>& writing);
