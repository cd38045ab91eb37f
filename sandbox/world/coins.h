#pragma once  // To turn the item that stands for money in tables into its currency: InPurse(20281004) is below 0
// To name currencies to a client as items: AsThings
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
// Letters and results show money as the item that stands for it.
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
