#pragma once
#include "core/config/loader_of.h"

// What a player pays for courage within an instance.

struct InspireMainCfg {
  FIELD(int, Index);                           // dearer the more of them one has
  FIELD(float, AddDrop);
  NAMES(std::string, Cost, "currency,count");  // "currency,amount"
};
class InspireMainCfgLoader : public LoaderOf<InspireMainCfg, "inspire_main_cfg", &InspireMainCfg::Index> {
 public:
  Row<InspireMainCfg> GetValue(int count) const;  // the next for who has so many; beyond the last row that one
};

struct BuyBuffCfg {
  FIELD(int, ID);
  FIELD(int, AddBuff);
  FIELD(int, NumLimit);     // of all currencies together
  FIELD(int, Num);          // of this one
  FIELD(int, CapitalType);  // 0 silver, 1 gold
  FIELD(int, CapitalValue);
};
class BuyBuffLoader : public LoaderOf<BuyBuffCfg, "buy_buff_cfg", &BuyBuffCfg::CapitalType> {
 public:
  int GetLimitNum() const { return GetConfig(0) ? GetConfig(0)->NumLimit : 0; }
};
