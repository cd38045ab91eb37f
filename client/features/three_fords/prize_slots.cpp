/*
 * Fills a row of slots with the items of a reward and shows the tips of a tapped slot.
 */
#include "features/three_fords/prize_slots.h"

#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/widgets/node_looks.h"
#include "ui/widgets/shortcuts.h"

void ShowDropItems(const Ref<Node>& cell, const Ref<Node>& row, const std::vector<DropItem>& items,
    const char* background, const char* count) {
  // A reused cell may still be hidden from an earlier reward.
  cell->SetActive(true);
  for (size_t i = 0; auto& slot : ShowChildren(row, int(items.size()))) {
    const DropItem& item = items[i++];
    // Stops at the first entry that isn't an item; the slots after it stay unfilled, which the
    // hidden cell conceals.
    if (!GameItemUtil::GetItemMainCfg(item.ItemID)) return cell->SetActive(false);
    FillSlot({slot->FindBelow("icon"), slot->FindBelow(background), slot->FindBelow("frame"), slot->FindBelow(count)},
        item.ItemID, item.Count);
    slot->name = std::to_string(item.ItemID);
  }
}
void ShowTipsOfSlot(int, Ref<Node> slot) {
  if (const int thing = KeyOf(slot)) TipsUtil::OnlyShowTipsByID(thing);
}
