#pragma once
#include "core/config/loader_of.h"

// Prices of buffs that players buy in an instance.

struct InspireMainCfg {
  FIELD(int, Index);                           // the number of buffs bought; the price rises with it
  FIELD(float, AddDrop);
  NAMES(std::string, Cost, "currency,count");  // "currency,amount"
};
class InspireMainCfgLoader : public LoaderOf<InspireMainCfg, "inspire_main_cfg", &InspireMainCfg::Index> {
 public:
  // The row for the next buff if the player has `count`; the last row if there are no more.
  Row<InspireMainCfg> GetValue(int count) const;
};

struct BuyBuffCfg {
  FIELD(int, ID);
  FIELD(int, AddBuff);
  FIELD(int, NumLimit);     // the limit for all currencies together
  FIELD(int, Num);          // the limit for this currency
  FIELD(int, CapitalType);  // 0 silver, 1 gold
  FIELD(int, CapitalValue);
};
class BuyBuffLoader : public LoaderOf<BuyBuffCfg, "buy_buff_cfg", &BuyBuffCfg::CapitalType> {
 public:
  int GetLimitNum() const { return GetConfig(0) ? GetConfig(0)->NumLimit : 0; }
};
