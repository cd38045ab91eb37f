#pragma once  // To show a price, what something costs, "12/20", and make its button grey: ShowCost; to ask for what is missing, or offer to buy it: ConsumeHelper::AskFor; to let the shop add what is missing: BuyMissing
#include "ui/items/item_slot.h"
#include "ui/items/purpose.h"

// Have and need: what something costs, whether the player has it, and what he is asked when he hasn't.
//
//   ShowCost(ui.costs, cost, ui.forge, piece);
//       // "12/20" in each slot, of money "500"; red where it is too little, and then the button is grey
//
//   if (ConsumeHelper::AskFor(cost)) Send(TakeGrade());
//
// A cost is a row of the table "common_consume", ConsumeHelper::CostOf(row->ConsumeID), or a list:
// {{20210001, 3}, {CapitalType::Gold, 200}}.
// What is shown follows the bag and the purse by itself, until the next ShowCost there. A text in place of the slots
// shows the first thing alone.
void ShowCost(WidgetOf<Node> slotsOrText, const Things& cost);
void ShowCost(WidgetOf<Node> slotsOrText, const Things& cost, WidgetOf<Node> button, const Purpose& purpose);

std::string HaveAndNeed(int64_t have, int64_t need);  // "12/20", for texts of other kinds

class ConsumeHelper {
 public:
  // True when the player has all of it. Else he is asked how he wants to come by what is missing: gold is offered,
  // things that he can pay are bought together when he says so, and others tell where they come from. Once he has
  // bought them, what he had tapped is done again by itself, see Begun: so ask before anything else is done.
  static bool AskFor(const Things& cost);

  // The same without a question, where he has chosen that what is missing is bought.
  static bool BuyFor(const Things& cost);

  static Things CostOf(int consume);  // nothing for an unknown one, which the log tells
  static bool Has(const Things& cost);
  static bool IsWithinReach(const Things& cost);  // he has it, or can pay what the shop takes for the rest

  static Row<ConsumeInfo> GetConsume(int consume) {
    return ConfigManager::Get<CommonConsumeLoader>()->GetConfig(consume);
  }
  static bool CheckConsume(int consume);  // false for an unknown one
  static bool CheckCapitals(const std::vector<CapitalInfo>& capitals) { return Has(capitals); }
  static bool CheckItems(const std::vector<ItemInfo>& items) { return Has(items); }
  // lasting
  static void Parse_capital_str(std::string_view text, std::vector<CapitalInfo>& capitals) { Parse(text, capitals); }
  static void Parse_item_str(std::string_view text, std::vector<ItemInfo>& items) { Parse(text, items); }  // lasting
};

namespace GameItemUtil {
// False when the player has that much gold, or bound gold where that counts first; else the shop offers it.
bool ifNeedPopupRecharge(int gold, bool boundFirst);
// Buys so many when the bag has fewer; true when the server has been asked.
bool TryAutoBuyItem(int item, int count);
// Buys what the player lacks of so many, one purchase at a time; false when it is being bought, or can't be.
bool BuyMissing(int item, int need);
}  // namespace GameItemUtil
