#include "ui/items/quality.h"

#include "ui/items/item_slot.h"

void ShowQuality(WidgetOf<SImage> ground, WidgetOf<SImage> frame, int quality) {
  SetPhoto(ground, Format("quality_bg_{0}", {quality}));
  SetPhoto(frame, Format("quality_{0}", {quality}));
}
void ShowLook(const SlotParts& parts, const ItemLook& look, const std::string& count) {
  ShowItem(parts.photo, look, count);
  ShowParts(parts, look);
  SetText(parts.count, count);
}
void ShowParts(const SlotParts& parts, const ItemLook& look) {
  SetPhoto(parts.photo, look.photo);
  if (look.color > 0) ShowQuality(parts.ground, parts.frame, look.color);
  else SetPhoto(parts.ground, "quality_bg"), SetPhoto(parts.frame, "quality_frame");
  SetEquipRankNum(parts.rank, look.rank, look.thing);
  if (parts.star)
    for (auto& star : parts.star->node->Children()) star->SetActive(star->SiblingIndex() < look.star);
}
