#include "ui/items/reward_slot.h"

#include "core/texts/numbers.h"
#include "tables/named.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/items/item_slot.h"
#include "ui/widgets/node_looks.h"

void ShowReward(const Ref<Node>& slot, int thing, const std::string& count, int leastQuality) {
  const ItemLook look = FindLook(thing);
  const int quality = std::max(leastQuality, look.color);
  SetActive(slot, true);
  SetPhoto({slot, "icon"}, look.photo);
  SetPhoto({slot, "frame"}, Format("quality_{0}", {quality}));
  for (const char* ground : {"bg", "bj"}) SetPhoto({slot, ground}, Format("quality_bg_{0}", {quality}));
  for (const char* text : {"value", "Value", "count", "num"}) SetText({slot, text}, count);
  for (const char* rank : {"JieNum", "rank"}) SetEquipRankNum({slot, rank}, look.rank);
  if (Ref<Node> stars = slot->FindChild("star"))
    for (auto& star : stars->Children()) star->SetActive(star->SiblingIndex() < look.star);
  if (Ref<Node> effect = slot->FindChild("effect")) TransformUtil::PlayEffectByColor(effect, quality);
}

static void ShowNamed(const Ref<Node>& slot, const ItemInfo& reward, const std::string& amount, int leastQuality) {
  slot->name = std::to_string(reward.configid);
  ShowReward(slot, reward.configid, amount, leastQuality);
}
void ShowReward(const Ref<Node>& slot, const ItemInfo& reward, int leastQuality) {
  ShowNamed(slot, reward, AmountOf(reward), leastQuality);
}
std::string FullAmountOf(const ItemInfo& reward) { return std::to_string(reward.number); }
std::string AmountOf(const ItemInfo& reward) {
  return reward.configid == Named::Silver ? GameItemUtil::FormatMoneyToString(reward.number, 0) : FullAmountOf(reward);
}
void ShowRewards(WidgetOf<Node> row, const std::vector<ItemInfo>& rewards, std::string (*amount)(const ItemInfo&),
    int leastQuality) {
  const auto slots = ShowChildren(row, int(rewards.size()));
  for (size_t i = 0; i < slots.size(); ++i) ShowNamed(slots[i], rewards[i], amount(rewards[i]), leastQuality);
}
void ShowAmounts(WidgetOf<Node> row, const std::string& slot, const Things& things, int decimalPlaces) {
  const auto slots = ShowNumbered(row, slot, int(things.size()));
  for (size_t i = 0; i < slots.size(); ++i)
    ShowItem(slots[i], FindLook(things[i].thing), GameItemUtil::FormatMoneyToString(things[i].count, decimalPlaces));
}
