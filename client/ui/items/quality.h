#pragma once  // To show how good a thing is, in the ground and the frame of its slot: ShowQuality
#include "things/things.h"
#include "ui/widgets/shortcuts.h"

void ShowQuality(WidgetOf<SImage> ground, WidgetOf<SImage> frame, int quality);
void ShowLook(WidgetOf<SImage> photo, WidgetOf<SImage> ground, WidgetOf<SImage> frame, const ItemLook& look);
