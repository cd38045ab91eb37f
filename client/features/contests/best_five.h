#pragma once
#include "records/contests.h"
#include "ui/widgets/shortcuts.h"

// The best of a contest: each fills the next of the rows "1" to "5", with its place, name and points. A row that isn't
// there is left out, and so is who would have stood there.
void ShowBestFive(const Ref<Rect>& rows, const std::vector<BestFive::Entry>& best);
