#pragma once  // To have a short list that is as high as what it shows: FitToCells
#include "ui/lists/loop_scroll_view.h"

// A short list in a frame that is as large as what it shows: room for its cells, but for no more than `most`.
void FitToCells(LoopScrollView& list, size_t count, size_t most);
// How many cells fit into the height that the sheet gives a list, 1 at least. Asked before the list is fitted.
size_t RoomForCells(const LoopScrollView& list);
