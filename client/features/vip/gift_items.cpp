/*
 * Fills one slot for each item of a gift with its picture, amount and name.
 */
#include "features/vip/gift_items.h"

#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/widgets/node_looks.h"

void ShowGiftItems(const Ref<Rect>& row, const std::vector<VipGiftCfg::AwardItem>& items) {
  // Callers may pass a row that their layout doesn't have.
  if (!row) return;
  const Refs<Node> places = ShowNumbered(row, "{0}", int(items.size()));
  for (size_t i = 0; i < places.size(); ++i) {
    const Ref<Node>& place = places[i];
    const auto [thing, count] = items[i];
    FillSlot({place, "equip_icon", "equip_bg", "equip_frame", "value", {}, "equip_star"}, thing, count);
    SetText({place, "name"}, GameItemUtil::GetItemName(thing));
  }
}
