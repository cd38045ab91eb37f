#pragma once  // To know what replaces a reward that a player can't use any more: InsteadCfgLoader
#include "tables/items.h"

struct InsteadCfg {
  NAMES(int, ID, "thing");
  NAMES(std::vector<CompoundItem>, Things, "prize,count;");  // the items for a single one
};
using InsteadCfgLoader = LoaderOf<InsteadCfg, "instead_cfg">;
