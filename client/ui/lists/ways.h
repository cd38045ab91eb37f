#pragma once  // To list the ways to get an item: ListWays
#include "ui/widgets/shortcuts.h"

// Shows one row per link, see hyperlinks.h: its "icon", its kind ("photo_text"), and where it leads ("avenue_text").
void ListWays(WidgetOf<Node> rows, const std::vector<int>& links);
