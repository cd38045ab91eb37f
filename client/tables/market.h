#pragma once  // To know the categories of goods on the market between players: MarketMainCfgLoader
#include "core/config/loader_of.h"

struct MarketMainCfg {
  FIELD(int, ID);    // the category: 1 and 2 equipment for a profession, 3 all equipment, then others
  FIELD(int, Type);  // a kind within the category
  FIELD(std::string, TypeName);
  NAMES(std::string, Photo, "picture");
  // which items belong there: kinds of equipment, or the kind that an item's tips name; only the server uses it
  NAMES(std::string, ItemType, "any");
  FIELD(std::string, Name);  // the category's name; the first row of a category counts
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
