#pragma once  // To know what vessels of souls take and give: HorcruxCfgLoader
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
  NAMES(std::string, Model, "picture");  // its picture
  NAMES(std::string, LockPicture, "picture");  // as long as it sleeps
  FIELD(int, MaxLevel);
  FIELD(int, Type);  // its class
  NAMES(std::string, Unlock, "1,horcrux_cfg,count | 2,thing,count");  // see HorcruxUnlock
  NAMES(int, PropID, "horcrux_prop_cfg");
  FIELD(int, RPropInitial);
  FIELD(int, RProp1);  // all that it gives can grow by so many thousandths
  NAMES(int64_t, RProp2, "bonus");  // packed: what its writing gives when it is whole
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
  std::vector<int> GetSmallClassList(int large) const;    // the vessels of one
};

struct HorcruxPropCfg {  // formulas with "HorLevel"
  FIELD(int, PorpID);
  NAMES(int64_t, Prop1, "bonus");
  FIELD(std::string, PropValue1);
  NAMES(int64_t, Prop2, "bonus");
  FIELD(std::string, PropValue2);
  NAMES(int64_t, Prop3, "bonus");
  FIELD(std::string, PropValue3);
  FIELD(std::string, Capital);  // what the next level takes
  NAMES(int, CapitalType, "currency");
  std::vector<PropInfo> At(int level) const;
  int Cost(int level) const;
};
using HorcruxPropCfgLoader = LoaderOf<HorcruxPropCfg, "horcrux_prop_cfg", &HorcruxPropCfg::PorpID>;

// What wakes a vessel: another one that has come so far, or so many of a thing.
struct HorcruxUnlock {
  enum Kind { None, Vessel, Gift } kind = None;
  int what = 0, count = 0;
  explicit HorcruxUnlock(const HorcruxCfg& vessel);
};

// All that a vessel gives at a level. Its writing is in thousandths: of all that it gives, and of the three others.
std::vector<PropInfo> HorcruxGains(const HorcruxCfg& vessel, int level, const std::array<int32_t, 4>& writing);
