#pragma once  // To put coins into the purse that tables list among things: InPurse(20281004) is the currency, below 0; to name them as things to a client: AsThings
#include "tables/named.h"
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
// Letters and results know money by the thing that stands for it.
inline Things AsThings(Things things) {
  for (ThingCount& each : things) {
    const int currency = -InPurse(each.thing);
    if (currency == int(CapitalType::Silver)) each.thing = Named::Silver;
    else if (currency > 0)
      if (const int thing = ConfigManager::Get<ItemMainCfgLoader>()->GetCapitalIdByType(currency)) each.thing = thing;
  }
  return things;
}
}  // namespace sandbox
