#include "tables/wardrobe.h"

#include "base/text.h"

REGISTER(FacadeUICfgLoader);
REGISTER(FashionUpgradeExpCfgLoader);

std::vector<int64_t> FashionUpgradeExpCfg::Props() const {
  std::vector<int64_t> props;
  for (std::string_view property : SplitList(Prop, ',')) props.push_back(ParseLong(property));
  return props;
}
