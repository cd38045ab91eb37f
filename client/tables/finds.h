#pragma once  // To know what can be dug up, what that costs, and what finder's coins buy: TreasureCfgLoader
#include "core/config/loader_of.h"
#include "records/finds.h"

struct TreasureItemInfo {
  FIELD(int, ID);            // by which the server names what was won
  FIELD(int, Price);
  FIELD(int, Type);          // 1: common, 2: it sparkles, 3: it is called rare as well
  NAMES(int, ItemID, "prize");
  FIELD(int, ItemCount);
  FIELD(int, TreasureCoin);  // that each paid draw of this pool brings; the last row counts
};
struct ConsumeItemInfo {  // what a hunt costs
  FIELD(int, ID);                // a Hunt
  NAMES(int, ItemID, "thing");
  FIELD(int, ItemCount1);        // for one draw
  FIELD(int, ItemCount10);       // for ten
  FIELD(std::string, FreeTime);  // hours:minutes:seconds from one free draw to the next
  int NeededFor(int times) const { return times == 10 ? ItemCount10 : ItemCount1; }
};
struct TreasurePool {
  std::deque<TreasureItemInfo> items;
  int coins = 0;
  Row<TreasureItemInfo> Find(int id) const;
};

struct TreasureShopItemInfo {  // each of the goods of a row by itself
  FIELD(int, ID);
  FIELD(int, Price);                                          // finder's coins
  FIELD(int, Type);                                           // its tab: 1 equipment, 2 runes, 3 things
  NAMES(std::string, ItemID, "profession_any_prize_count;");  // "profession_0_thing_count;..."
  int ProfID = 0;                // 0: for everybody
  int Item_id = 0, ItemCount = 0;
  bool IsFor(int profession) const { return ProfID == 0 || ProfID == profession; }
};

class TreasureCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;
  const TreasurePool& Pool(Hunt hunt) const;
  const ConsumeItemInfo& Cost(Hunt hunt) const;      // of an absent row all is 0
  int IntervalTime(Hunt hunt) const;                 // seconds from one free draw to the next; 0: each is free
  const std::deque<TreasureItemInfo>& GetSkills() const { return Pool(Hunt::Skills).items; }
  const std::deque<TreasureShopItemInfo>& GetShopItems() const;

 private:
  template <Hunt hunt>
  void ReadItem(TreasureItemInfo& row);
  void ReadCost(ConsumeItemInfo& row) { costs_.Set(row.ID, std::move(row)); }
  void ReadGoods(TreasureShopItemInfo& row);
  TableOf<int, TreasurePool> pools_;
  TableOf<int, ConsumeItemInfo> costs_;
  std::deque<TreasureShopItemInfo> goods_;
};
