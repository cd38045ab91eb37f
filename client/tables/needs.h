#pragma once  // To know what a prize becomes for somebody who has no use for it any more: InsteadCfgLoader
#include "tables/items.h"

struct InsteadCfg {
  NAMES(int, ID, "thing");
  NAMES(std::vector<CompoundItem>, Things, "prize,count;");  // for each
};
using InsteadCfgLoader = LoaderOf<InsteadCfg, "instead_cfg">;
