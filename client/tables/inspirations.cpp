/*
 * Registers the loaders of buff prices and picks a price by the number already bought.
 */
#include "tables/inspirations.h"

REGISTER(InspireMainCfgLoader);
REGISTER(BuyBuffLoader);

Row<InspireMainCfg> InspireMainCfgLoader::GetValue(int count) const {
  // The first higher index wins, which relies on ascending rows: with 1, 2, 3 and a count of 1 it
  // is row 2.
  for (auto& [index, row] : GetData())
    if (index > count) return &row;
  return rows_.Last();
}
