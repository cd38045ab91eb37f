#pragma once  // To put coins into the purse that tables list among things: InPurse(20281004) is the currency, below 0
#include "tables/things.h"

namespace sandbox {
inline int InPurse(int thing) {
  auto row = GameItemUtil::GetItemMainCfg(thing);
  return row && row->CapitalType > 0 ? -row->CapitalType : thing;
}
inline Things InPurse(Things things) {
  for (ThingCount& each : things) each.thing = InPurse(each.thing);
  return things;
}
}  // namespace sandbox
