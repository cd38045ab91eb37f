#pragma once  // To show rewards when the panel itself handles taps on them: ShowRewards; for all others: ShowItems
#include "core/config/parse_util.h"
#include "things/things.h"
#include "ui/widgets/shortcuts.h"

// Shows an item like ShowItem does, in nodes called "icon" or "photo", "frame", "bg" or "bj", "value", "Value", "count",
// "num" or "number", "JieNum", "rank" or "rankText", "star", "effect" and "thingName" (its name). Missing nodes are
// skipped. The part "reward_slot" has most of them.
void ShowReward(const Ref<Node>& slot, int thing, const std::string& count);

// Shows one slot per reward. Each slot is named after its item, so the panel knows which one was tapped:
//
//   ShowRewards(cell.ui.item, ForPlayer(row.itemInfoList));
//   void ShowTips(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
void ShowReward(const Ref<Node>& slot, const ItemInfo& reward);
std::string AmountOf(const ItemInfo& reward);  // silver is shortened
std::string FullAmountOf(const ItemInfo& reward);
void ShowRewards(
    WidgetOf<Node> row, const std::vector<ItemInfo>& rewards, std::string (*amount)(const ItemInfo&) = AmountOf);

// For slots like those of ShowItems that are numbered, such as "item_{0}". Amounts are short: "1.2" and the unit for
// ten thousand.
void ShowAmounts(WidgetOf<Node> row, const std::string& slot, const Things& things, int decimalPlaces);
