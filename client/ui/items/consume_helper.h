#pragma once  // To show what something costs, "12/20": ShowCost
// To know whether the player can pay it: ConsumeHelper
// To buy missing items from the shop: TryAutoBuyItem
#include "ui/items/item_slot.h"

// Shows what something costs, and whether the player has it.
//
//   ShowCost(ui.costs, cost);  // "12/20" in each slot, but "500" for money; red if the player has too little
//
// A cost is a row of the table "common_consume", ConsumeHelper::CostOf(row->ConsumeID), or a list: {{20210001, 3},
// {CapitalType::Gold, 200}}.
// The numbers follow the bag and the money, until the next ShowCost on the same widget. A text instead of slots shows
// only the first item.
void ShowCost(WidgetOf<Node> slotsOrText, const Things& cost);

std::string HaveAndNeed(int64_t have, int64_t need);  // "12/20", for other texts

class ConsumeHelper {
 public:
  static Things CostOf(int consume);  // an unknown cost is empty, and logged
  static bool Has(const Things& cost);

  static Row<ConsumeInfo> GetConsume(int consume) {
    return ConfigManager::Get<CommonConsumeLoader>()->GetConfig(consume);
  }
  static bool CheckConsume(int consume);  // returns false for an unknown cost
  static bool CheckCapitals(const std::vector<CapitalInfo>& capitals) { return Has(capitals); }
  static bool CheckItems(const std::vector<ItemInfo>& items);  // counts the items in the bag
  // lasting
  static void Parse_capital_str(std::string_view text, std::vector<CapitalInfo>& capitals) { Parse(text, capitals); }
  static void Parse_item_str(std::string_view text, std::vector<ItemInfo>& items) { Parse(text, items); }  // lasting
};

namespace GameItemUtil {
// Returns false if the player has `gold`, or as much bound gold with `boundFirst`. Otherwise offers to buy gold.
bool ifNeedPopupRecharge(int gold, bool boundFirst);
// Buys `count` from the shop, for bound gold or gold. If the player can't pay, offers to buy gold and returns false.
bool BuyItem(int item, int count);
// Does the same if the player has fewer than `count`.
bool TryAutoBuyItem(int item, int count);
}  // namespace GameItemUtil
