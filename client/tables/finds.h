#pragma once  // To know what treasure hunts find and cost, and what treasure coins buy: TreasureCfgLoader
#include "core/config/loader_of.h"
#include "records/finds.h"

struct TreasureItemInfo {
  FIELD(int, ID);            // the server names the prize by it
  FIELD(int, Price);
  FIELD(int, Type);          // 1: common, 2: it sparkles, 3: it is also announced as rare
  NAMES(int, ItemID, "prize");
  FIELD(int, ItemCount);
  FIELD(int, TreasureCoin);  // the treasure coins for each paid draw of this pool; only the last row counts
};
struct ConsumeItemInfo {  // the price of a hunt
  FIELD(int, ID);                // a Hunt
  NAMES(int, ItemID, "thing");
  FIELD(int, ItemCount1);        // needed for one draw
  FIELD(int, ItemCount10);       // needed for ten draws
  FIELD(std::string, FreeTime);  // the time between free draws, as hours:minutes:seconds
  int NeededFor(int times) const { return times == 10 ? ItemCount10 : ItemCount1; }
};
struct TreasurePool {
  std::deque<TreasureItemInfo> items;
  int coins = 0;
  Row<TreasureItemInfo> Find(int id) const;
};

struct TreasureShopItemInfo {  // a single product; a row of the table may have several
  FIELD(int, ID);
  FIELD(int, Price);                                          // in treasure coins
  FIELD(int, Type);                                           // the tab: 1 equipment, 2 runes, 3 items
  NAMES(std::string, ItemID, "profession_any_prize_count;");  // "profession_0_item_count;..."
  int ProfID = 0;                // 0: for everybody
  int Item_id = 0, ItemCount = 0;
  bool IsFor(int profession) const { return ProfID == 0 || ProfID == profession; }
};

class TreasureCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;
  const TreasurePool& Pool(Hunt hunt) const;
  const ConsumeItemInfo& Cost(Hunt hunt) const;      // all fields are 0 if there is no row
  int IntervalTime(Hunt hunt) const;                 // seconds between free draws; 0: every draw is free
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
