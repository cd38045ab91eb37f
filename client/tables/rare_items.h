#pragma once
#include "core/config/loader_of.h"

// The price and the number of looks into the trader's chest.
struct RareItemCfg {
  FIELD(std::string, Key);
  NAMES(std::string, Value, "any");
};
class RareItemCfgLoader : public LoaderOf<RareItemCfg, "rare_item_cfg", &RareItemCfg::Key, TableFormat::Xml> {
 public:
  int PerPrice() const { return Number("PerPrice"); }
  int BuyLimit() const { return Number("BuyLimit"); }

 private:
  int Number(const char* key) const {
    auto row = GetConfig(key);
    return row ? ParseInt(row->Value) : 0;
  }
};
