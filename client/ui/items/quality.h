#pragma once  // To show an item in a slot whose parts have names of their own: FillSlot
// To show only its quality or stars: ShowQuality, ShowStars
#include "things/things.h"
#include "ui/widgets/shortcuts.h"

// The parts of a slot. Leave out those that it doesn't have, or write {}.
struct SlotParts {
  WidgetOf<SImage> photo, ground, frame;
  WidgetOf<Text> count, rank;
  WidgetOf<Node> stars;

  // Widgets of a manifest: {its.photo, its.bg, its.frame, its.amount}.
  SlotParts(WidgetOf<SImage> photo, WidgetOf<SImage> ground, WidgetOf<SImage> frame = {}, WidgetOf<Text> count = {},
      WidgetOf<Text> rank = {}, WidgetOf<Node> stars = {})
      : photo(photo),
        ground(ground),
        frame(frame),
        count(count),
        rank(rank),
        stars(stars) {}
  // Nodes below `slot`: {cell, "icon", "bg", "frame", "value", "JieNum", "star"}. "" is `slot` itself.
  SlotParts(const Ref<Node>& slot, const char* photo, const char* ground = nullptr, const char* frame = nullptr,
      const char* count = nullptr, const char* rank = nullptr, const char* stars = nullptr);
};

// Shows an item: its picture, quality, amount, rank and stars. A tap does nothing. For the part "slot", and for slots
// that open tips, use ShowItem.
//
//   FillSlot({cell, "photo", "bg", "frame", "value"}, 20210001, Format("{0}/{1}", {owned, needed}));
// A certain item, with its amount above 1; none: empty.
void FillSlot(const SlotParts& slot, const Ref<NetObject>& thing);
void FillSlot(
    const SlotParts& slot, int thing, const Variant& count = {});  // an item by its ID; `count` may be any text
void FillSlot(const SlotParts& slot, const ItemLook& look, const Variant& count = {});  // with a picture of its own

// A `quality` below 0 hides both.
void ShowQuality(WidgetOf<SImage> ground, WidgetOf<SImage> frame, int quality);
void ShowStars(WidgetOf<Node> stars, int count);
