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
  FIELD(std::string, Name);
  FIELD(std::string, Model);        // its picture
  FIELD(std::string, LockPicture);  // as long as it sleeps
  FIELD(int, MaxLevel);
  FIELD(int, Type);                 // its class
  FIELD(std::string, Unlock);       // see HorcruxUnlock
  FIELD(int, PropID);
  FIELD(int, RPropInitial);
  FIELD(int, RProp1);               // all that it gives can grow by so many thousandths
  FIELD(int64_t, RProp2);           // packed: what its writing gives when it is whole
  FIELD(int64_t, RProp3);
  FIELD(int64_t, RProp4);
  SOURCE_FIELD(std::string, EnchantmentItem);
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
  FIELD(int64_t, Prop1);
  FIELD(std::string, PropValue1);
  FIELD(int64_t, Prop2);
  FIELD(std::string, PropValue2);
  FIELD(int64_t, Prop3);
  FIELD(std::string, PropValue3);
  FIELD(std::string, Capital);  // what the next level takes
  FIELD(int, CapitalType);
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
