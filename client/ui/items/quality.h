#pragma once  // To show how good a thing is, in the ground and the frame of its slot: ShowQuality
#include "things/things.h"
#include "ui/widgets/shortcuts.h"

void ShowQuality(WidgetOf<SImage> ground, WidgetOf<SImage> frame, int quality);

// A slot whose parts have names of their own; what there is none of stays out. Otherwise as ShowItem has it.
struct SlotParts {
  Ref<SImage> photo, ground, frame;
  Ref<Text> count, rank;
  Ref<Rect> star;
};
void ShowLook(const SlotParts& parts, const ItemLook& look, const std::string& count = "");
void ShowParts(const SlotParts& parts, const ItemLook& look);  // without what a tap tells
