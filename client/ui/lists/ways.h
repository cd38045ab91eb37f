#pragma once  // To list the ways to a thing: ListWays
#include "ui/widgets/shortcuts.h"

// A row for each link, see hyperlinks.h: its "icon", what it is ("photo_text"), and where it leads ("avenue_text").
void ListWays(WidgetOf<Node> rows, const std::vector<int>& links);
