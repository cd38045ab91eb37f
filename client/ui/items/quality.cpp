/*
 * Puts the look of an item into the parts of a slot, which are given as widgets or found by their
 * paths. The ways to call FillSlot all end in the one that takes an ItemLook, which hands quality
 * and stars on to ShowQuality and ShowStars.
 */
#include "ui/items/quality.h"

SlotParts::SlotParts(const Ref<Node>& slot, const char* photo, const char* ground, const char* frame, const char* count,
    const char* rank, const char* stars) {
  auto find = [&](auto& part, const char* path) {
    // Only nullptr leaves a part out; "" is a path too.
    if (path) part = {slot, path};
  };
  find(this->photo, photo);
  find(this->ground, ground);
  find(this->frame, frame);
  find(this->count, count);
  find(this->rank, rank);
  find(this->stars, stars);
}

void FillSlot(const SlotParts& slot, const ItemLook& look, const Variant& count) {
  SetPhoto(slot.photo, look.photo);
  ShowQuality(slot.ground, slot.frame, look.color);
  // Without a `count` the text stays as it was; "" clears it.
  if (count.IsValid()) SetText(slot.count, count);
  SetEquipRankNum(slot.rank, look.rank);
  ShowStars(slot.stars, look.star);
}
void FillSlot(const SlotParts& slot, int thing, const Variant& count) { FillSlot(slot, FindLook(thing), count); }
void FillSlot(const SlotParts& slot, const Ref<NetObject>& thing) {
  if (!thing) return FillSlot(slot, ItemLook(), "");
  const int amount = thing->Get(prop::Amount);
  FillSlot(slot, FindLook(thing), amount > 1 ? std::to_string(amount) : "");
}

void ShowQuality(WidgetOf<SImage> ground, WidgetOf<SImage> frame, int quality) {
  const bool isEmpty = quality < 0;
  // 0 is shown as 1, so the look of an empty slot, with colour 0, gets "quality_bg_1"; -1 gets
  // "quality_bg".
  SetPhoto(ground, isEmpty ? "quality_bg" : Format("quality_bg_{0}", {std::max(1, quality)}));
  SetPhoto(frame, isEmpty ? "quality_frame" : Format("quality_{0}", {std::max(1, quality)}));
}
void ShowStars(WidgetOf<Node> stars, int count) {
  if (!stars) return;
  if (count > 0) stars->SetActive(true);  // without stars it stays as it is, to keep its place in a row
  for (auto& star : stars->Children()) star->SetActive(star->SiblingIndex() < count);
}
