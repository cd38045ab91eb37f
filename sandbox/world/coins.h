#pragma once  // To put coins into the purse that tables list among things: InPurse(20281004) is the currency, below 0
#include "tables/items.h"

namespace sandbox {
inline int InPurse(int thing) {
  auto row = GameItemUtil::GetItemMainCfg(thing);
  return row && row->CapitalType > 0 ? -row->CapitalType : thing;
}
}  // namespace sandbox
