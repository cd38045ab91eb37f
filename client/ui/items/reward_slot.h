#pragma once  // To show rewards that a panel tells about itself, by the names of their slots: ShowRewards; every other row of things: ShowItems
#include "core/config/parse_util.h"
#include "things/things.h"
#include "ui/widgets/shortcuts.h"

// The same look as ShowItem's, on nodes called "icon", "frame", "bg" or "bj", "value", "Value", "count" or "num",
// "JieNum" or "rank", "star" and "effect", and what it is called on "thingName"; what isn't there isn't shown. The part
// "reward_slot" has most of them.
void ShowReward(const Ref<Node>& slot, int thing, const std::string& count);

// A slot for each, named after the thing, which is how the panel knows what was tapped:
//
//   ShowRewards(cell.ui.item, ForPlayer(row.itemInfoList));
//   void ShowTips(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
void ShowReward(const Ref<Node>& slot, const ItemInfo& reward);
std::string AmountOf(const ItemInfo& reward);  // silver is shortened
std::string FullAmountOf(const ItemInfo& reward);
void ShowRewards(
    WidgetOf<Node> row, const std::vector<ItemInfo>& rewards, std::string (*amount)(const ItemInfo&) = AmountOf);

// On slots like ShowItems' that have numbers, such as "item_{0}", with short amounts: "1.2" and the unit for ten thousand.
void ShowAmounts(WidgetOf<Node> row, const std::string& slot, const Things& things, int decimalPlaces);
