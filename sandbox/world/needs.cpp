#include "sandbox/world/needs.h"

#include <algorithm>

#include "core/config/system_cfg.h"
#include "sandbox/world/player.h"
#include "sandbox/world/view.h"
#include "tables/items.h"

namespace sandbox {

Need StillOfUse(Player& p, int thing) {
  constexpr int leftOver = 12, store = 26;
  Need need;
  ThingOffered(p, thing, need);
  if (need.why.empty()) return need;
  const int64_t has = int64_t(p.HomeOf(thing).Count(thing)) + p.Bag(leftOver).Count(thing) + p.Bag(store).Count(thing);
  need.most = std::max<int64_t>(0, need.most - has);
  return need;
}

bool HasUseFor(Player& p, int thing, int64_t count) {
  const Need need = StillOfUse(p, thing);
  if (count <= need.most) return true;
  if (need.most > 0) p.Notice("needs_only", {std::to_string(need.most)});
  else p.Notice(need.why);
  return false;
}

Amounts WithUse(Player& p, const Amounts& prizes) {
  Amounts useful;
  for (const ThingCount& prize : prizes) {
    const std::string instead = prize.thing > 0 ? SystemValue("Instead", std::to_string(prize.thing)) : "";
    const int64_t needed = instead.empty() ? prize.count : std::min(prize.count, StillOfUse(p, prize.thing).most);
    if (needed > 0) useful.push_back({prize.thing, needed});
    if (needed == prize.count) continue;
    for (auto [thing, count] : GameItemUtil::AnalyseItemString(instead))
      useful.push_back({thing, count * (prize.count - needed)});
  }
  return useful;
}

}  // namespace sandbox
