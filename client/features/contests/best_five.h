#pragma once
#include "records/contests.h"
#include "ui/widgets/shortcuts.h"

// Fills the rows "1" to "5" with the best players of a contest: place, name and points. If a row is missing, the list
// ends there.
void ShowBestFive(const Ref<Rect>& rows, const std::vector<BestFive::Entry>& best);
