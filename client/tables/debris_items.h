#pragma once
#include "tables/items.h"

// Pieces of pictures that are put together page by page: the items with Script "Qmsht", whose CustomArgs say where they
// belong. The last one of several; none where there is no such piece.
Row<ItemMainCfg> GetDebrisItemByIndex(int page, int index);
