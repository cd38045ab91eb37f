/*
 * Finds the food for a group of companions, shows it as a row of places and uses it on a tap. Show
 * numbers the places in the order of `food_`, and Tap turns that number back into an index, so the
 * two must change together. The server does the feeding; a new count reaches the row when its
 * owner calls Show again.
 */
#include "kits/companions/feeding.h"

#include "net/network_manager.h"
#include "records/companions.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/widgets/node_looks.h"
#include "ui/widgets/shortcuts.h"

namespace Feeding {
Fed WhoIsIn(int view) {
  switch (view) {
    case VIEW_ID_MOUNT_BOX: return Fed::Mounts;
    case VIEW_ID_PET_BOX:
    case VIEW_ID_PET_BAG: return Fed::Allies;
    case VIEW_ID_GROWTH_BOX: return Fed::Pets;
    default: return Fed::Nobody;
  }
}

std::vector<Row<CommonGrowthFosterCfg>> FoodOf(Fed who) {
  std::vector<Row<CommonGrowthFosterCfg>> food;
  for (auto& [id, row] : ConfigManager::Get<CommonGrowthFosterCfgLoader>()->GetData())
    if (row.GrowthType == int(who)) food.push_back(&row);
  return food;
}

int GetFosterLevel(int food) { return FosterCounts::Find(MainPlayer(), food)->fed; }

// The limit is checked here first, so that a food used up to MaxCount costs no request.
void Feed(const CommonGrowthFosterCfg& food) {
  if (GetFosterLevel(food.ID) >= food.MaxCount)
    return GameItemUtil::ShowSystemMessageByLanguage("PetMainPanel_text_21");
  Send(FosterCompanions{food.ID});
}
}  // namespace Feeding

FeedingStrip::FeedingStrip(WidgetOf<Node> row, Fed who) : row_(row), food_(Feeding::FoodOf(who)) {}

void FeedingStrip::Show() {
  constexpr int first = 2;  // the child with the first food
  for (size_t i = 0; auto& place : ShowChildren(row_, int(food_.size()), first)) {
    // The index moves on even if the item is unknown and its place is hidden, so later places
    // still match their food.
    const auto item = GameItemUtil::GetItemMainCfg(food_[i++]->ConsumeItem);
    place->SetActive(bool(item));
    if (!item) continue;
    const int64_t count = CountOf(item->ID);
    // `i` has already been raised, so food_[0] gets the name "1".
    place->name = std::to_string(i);
    FillSlot({place, "icon", "", "frame", "JieNum"}, item->ID, count);
    for (const char* mark : {"up", "redPoint"}) SetActive({place, mark}, count > 0);
  }
}

void FeedingStrip::Tap(const Ref<Node>& inPlace) {
  // Undoes the numbering from 1. A key of 0 wraps to a huge index, which the next check turns
  // away.
  const size_t at = size_t(KeyOf(inPlace)) - 1;
  if (at >= food_.size()) return;
  if (CountOf(food_[at]->ConsumeItem) > 0) Feeding::Feed(*food_[at]);
  else TipsUtil::OnlyShowTipsByID(food_[at]->ConsumeItem);
}
