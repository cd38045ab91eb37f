#include "features/vip/gift_items.h"

#include "things/things.h"
#include "ui/items/quality.h"

void ShowGiftItems(const Ref<Rect>& row, const std::vector<VipGiftCfg::AwardItem>& items) {
  if (!row) return;
  for (const Ref<Node>& place : row->node->Children()) {
    const auto index = size_t(ParseInt(place->name));
    place->SetActive(index < items.size());
    if (index >= items.size()) continue;
    const ItemLook look = FindLook(items[index].ItemID);
    SetPhoto({place, "equip_icon"}, look.photo);
    ShowQuality({place, "equip_bg"}, {place, "equip_frame"}, std::max(1, look.color));
    SetText({place, "value"}, int(items[index].ItemCount));
    SetText({place, "name"}, GameItemUtil::GetItemName(look.thing));
    if (const Ref<Node> stars = place->FindChild("equip_star"))
      for (auto& star : stars->Children()) star->SetActive(star->SiblingIndex() < look.star);
  }
}
