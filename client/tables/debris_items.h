#pragma once
#include "tables/items.h"

// Returns a piece of a picture, which players complete page by page. Pieces are items with the Script "Qmsht"; their
// CustomArgs say where they belong. Returns the last one if there are several, and none if there isn't any.
Row<ItemMainCfg> GetDebrisItemByIndex(int page, int index);
