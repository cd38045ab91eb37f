#pragma once  // To show what pets and wings are worth, and what their next step takes: ShowProgressOf, ShowStepItem, ShowPromise
#include "kits/companions/companion.h"
#include "ui/widgets/shortcuts.h"

// How far it is to the next step. The widget has a "Slider" and a "value".
void ShowProgressOf(const Companion& whom, const Ref<Rect>& schedule);

// What a step takes, and how much of it he has. The widget has "consume" and "possess", each an "icon" and a "value".
void ShowStepItem(const ItemInfo& step, const Ref<Rect>& place);

// What somebody would give who isn't won yet: a line for each.
void ShowPromise(const Companion& whom, const Ref<Rect>& lines);
