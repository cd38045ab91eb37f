#include "features/vip/gift_items.h"

#include "things/things.h"
#include "ui/items/quality.h"

void ShowGiftItems(const Ref<Rect>& row, const std::vector<VipGiftCfg::AwardItem>& items) {
  if (!row) return;
  for (const Ref<Node>& place : row->node->Children()) {
    const auto index = size_t(ParseInt(place->name));
    place->SetActive(index < items.size());
    if (index >= items.size()) continue;
    const auto [thing, count] = items[index];
    FillSlot({place, "equip_icon", "equip_bg", "equip_frame", "value", {}, "equip_star"}, thing, count);
    SetText({place, "name"}, GameItemUtil::GetItemName(thing));
  }
}
