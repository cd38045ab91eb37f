/*
 * Shows rewards in slots whose nodes go by several names, by trying each name in turn. ShowRewards
 * and the ShowReward for an ItemInfo go through ShowNamed, which names the slot after its item and
 * then fills it; ShowAmounts uses numbered slots and ShowItem instead.
 */
#include "ui/items/reward_slot.h"

#include "core/texts/numbers.h"
#include "tables/named.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/items/item_slot.h"
#include "ui/items/quality.h"
#include "ui/widgets/node_looks.h"

void ShowReward(const Ref<Node>& slot, int thing, const std::string& count) {
  const ItemLook look = FindLook(thing);
  SetActive(slot, true);
  FillSlot({slot, "icon", "bg", "frame", "value", "JieNum", "star"}, look, count);
  SetPhoto({slot, "photo"}, look.photo);
  // ShowStars leaves the row as it is when there are no stars, so a slot used before for an item
  // with stars needs this to hide it.
  SetActive({slot, "star"}, look.star > 0);
  // Only the ground has this second name, so the frame is left out.
  ShowQuality({slot, "bj"}, {}, look.color);
  for (const char* text : {"Value", "count", "num", "number"}) SetText({slot, text}, count);
  SetText({slot, "thingName"}, GameItemUtil::GetItemName(thing));
  for (const char* text : {"rank", "rankText"}) SetEquipRankNum({slot, text}, look.rank);
  if (Ref<Node> effect = slot->FindChild("effect")) TransformUtil::PlayEffectByColor(effect, look.color);
}

// The id in the name is what tells a panel later which item was tapped. The amount comes as text,
// so that the caller chooses between short and full.
static void ShowNamed(const Ref<Node>& slot, const ItemInfo& reward, const std::string& amount) {
  slot->name = std::to_string(reward.configid);
  ShowReward(slot, reward.configid, amount);
}
void ShowReward(const Ref<Node>& slot, const ItemInfo& reward) { ShowNamed(slot, reward, AmountOf(reward)); }
std::string FullAmountOf(const ItemInfo& reward) { return std::to_string(reward.number); }
std::string AmountOf(const ItemInfo& reward) {
  // Silver alone is shortened, without decimal places; other amounts are written out.
  return reward.configid == Named::Silver ? GameItemUtil::FormatMoneyToString(reward.number, 0) : FullAmountOf(reward);
}
void ShowRewards(WidgetOf<Node> row, const std::vector<ItemInfo>& rewards, std::string (*amount)(const ItemInfo&)) {
  const auto slots = ShowChildren(row, int(rewards.size()));
  for (size_t i = 0; i < slots.size(); ++i) ShowNamed(slots[i], rewards[i], amount(rewards[i]));
}
void ShowAmounts(WidgetOf<Node> row, const std::string& slot, const Things& things, int decimalPlaces) {
  const auto slots = ShowNumbered(row, slot, int(things.size()));
  for (size_t i = 0; i < slots.size(); ++i)
    ShowItem(slots[i], FindLook(things[i].thing), GameItemUtil::FormatMoneyToString(things[i].count, decimalPlaces));
}
