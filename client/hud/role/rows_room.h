#pragma once  // To make a short list as high as its cells: FitToCells
#include "ui/lists/loop_scroll_view.h"

// Makes a short list and its frame as high as `count` cells, but at most as high as `most`.
void FitToCells(LoopScrollView& list, size_t count, size_t most);
// How many cells fit into the height that the sheet gives a list, at least 1. To be called before FitToCells.
size_t RoomForCells(const LoopScrollView& list);
