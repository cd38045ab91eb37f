#pragma once  // To show a thing in a slot whose parts have names of their own: FillSlot; how good it is alone: ShowQuality
#include "things/things.h"
#include "ui/widgets/shortcuts.h"

// The parts of a slot. What it doesn't have is left out, or {}.
struct SlotParts {
  WidgetOf<SImage> photo, ground, frame;
  WidgetOf<Text> count, rank;
  WidgetOf<Node> stars;

  // widgets of a manifest: {its.photo, its.bg, its.frame, its.amount}
  SlotParts(WidgetOf<SImage> photo, WidgetOf<SImage> ground, WidgetOf<SImage> frame = {}, WidgetOf<Text> count = {},
      WidgetOf<Text> rank = {}, WidgetOf<Node> stars = {})
      : photo(photo),
        ground(ground),
        frame(frame),
        count(count),
        rank(rank),
        stars(stars) {}
  // or nodes below one: {cell, "icon", "bg", "frame", "value", "JieNum", "star"}; "" is the node itself
  SlotParts(const Ref<Node>& slot, const char* photo, const char* ground = nullptr, const char* frame = nullptr,
      const char* count = nullptr, const char* rank = nullptr, const char* stars = nullptr);
};

// Shows a thing there: its picture, how good it is, how many there are, its rank and its stars. A tap tells nothing;
// for the part "slot", and for slots that tell about themselves, there is ShowItem.
//
//   FillSlot({cell, "photo", "bg", "frame", "value"}, 20210001, Format("{0}/{1}", {owned, needed}));
void FillSlot(const SlotParts& slot, const Ref<NetObject>& thing);  // this very one, its amount above 1; none: empty
void FillSlot(
    const SlotParts& slot, int thing, const Variant& count = {});  // one of a kind, with any text for the count
void FillSlot(const SlotParts& slot, const ItemLook& look, const Variant& count = {});  // with a picture of its own

// Below 0 there is nothing to be good or bad.
void ShowQuality(WidgetOf<SImage> ground, WidgetOf<SImage> frame, int quality);
void ShowStars(WidgetOf<Node> stars, int count);
