/*
 * Splits the comma-separated bonuses of a fashion level into packed numbers.
 */
#include "tables/wardrobe.h"

#include "base/text.h"

REGISTER(FacadeUICfgLoader);
REGISTER(FashionUpgradeExpCfgLoader);

std::vector<int64_t> FashionUpgradeExpCfg::Props() const {
  std::vector<int64_t> props;
  Parse(Prop, props, ',');
  return props;
}
