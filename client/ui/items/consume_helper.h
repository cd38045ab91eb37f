#pragma once  // To show what something costs, "12/20": ShowCost; to know whether he has it: ConsumeHelper; to let the shop add what is missing: TryAutoBuyItem
#include "ui/items/item_slot.h"

// Have and need: what something costs, and whether the player has it.
//
//   ShowCost(ui.costs, cost);  // "12/20" in each slot, of money "500"; red where it is too little
//
// A cost is a row of the table "common_consume", ConsumeHelper::CostOf(row->ConsumeID), or a list:
// {{20210001, 3}, {CapitalType::Gold, 200}}.
// What is shown follows the bag and the purse by itself, until the next ShowCost there. A text in place of the slots
// shows the first thing alone.
void ShowCost(WidgetOf<Node> slotsOrText, const Things& cost);

std::string HaveAndNeed(int64_t have, int64_t need);  // "12/20", for texts of other kinds

class ConsumeHelper {
 public:
  static Things CostOf(int consume);  // nothing for an unknown one, which the log tells
  static bool Has(const Things& cost);

  static Row<ConsumeInfo> GetConsume(int consume) {
    return ConfigManager::Get<CommonConsumeLoader>()->GetConfig(consume);
  }
  static bool CheckConsume(int consume);  // false for an unknown one
  static bool CheckCapitals(const std::vector<CapitalInfo>& capitals) { return Has(capitals); }
  static bool CheckItems(const std::vector<ItemInfo>& items);  // of the bag
  // lasting
  static void Parse_capital_str(std::string_view text, std::vector<CapitalInfo>& capitals) { Parse(text, capitals); }
  static void Parse_item_str(std::string_view text, std::vector<ItemInfo>& items) { Parse(text, items); }  // lasting
};

namespace GameItemUtil {
// False when the player has that much gold, or bound gold where that counts first; else the shop offers it.
bool ifNeedPopupRecharge(int gold, bool boundFirst);
// Asks the shop for so many, for bound gold or gold; false when he can't pay them, which he reads.
bool BuyItem(int item, int count);
// The same when he has fewer than that.
bool TryAutoBuyItem(int item, int count);
}  // namespace GameItemUtil
