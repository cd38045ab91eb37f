#pragma once  // To know the kinds of goods in the market between players: MarketMainCfgLoader
#include "core/config/loader_of.h"

struct MarketMainCfg {
  FIELD(int, ID);    // the category; up to 3 it is equipment: for a profession each, and the last for all
  FIELD(int, Type);  // a kind within it
  FIELD(std::string, TypeName);
  NAMES(std::string, Photo, "picture");
  // what belongs there, for the server: kinds of equipment, or of things as their tips call them
  NAMES(std::string, ItemType, "any");
  FIELD(std::string, Name);  // of the category: its first row counts
  FIELD(int, PropID);
  FIELD(int, JieNum);
  FIELD(int, StarNum);
  FIELD(int, MaxCount);
};
class MarketMainCfgLoader : public GroupsOf<MarketMainCfg, "market_main_cfg"> {
 public:
  std::vector<int> GetIDValue() const;
  Row<MarketMainCfg> GetValue(int id, int type) const;
};
