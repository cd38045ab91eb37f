#include "sandbox/world/needs.h"

#include <algorithm>

#include "sandbox/world/errors.h"
#include "sandbox/world/player.h"
#include "sandbox/world/view.h"
#include "tables/needs.h"

namespace sandbox {

Need StillOfUse(Player& p, int thing) {
  constexpr int leftOver = 12, finds = 19, store = 26, ofCrossServer = 27;
  Need need;
  ThingOffered(p, thing, need);
  if (need.why.empty()) return need;
  int64_t has = p.HomeOf(thing).Count(thing);
  for (int place : {leftOver, finds, store, ofCrossServer}) has += p.Bag(place).Count(thing);
  need.most = std::max<int64_t>(0, need.most - has);
  return need;
}

Need StillToBuy(Player& p, int thing) {
  Need need = StillOfUse(p, thing);
  if (!need.notYet.empty()) return {.most = 0, .why = need.notYet};
  if (need.why.empty() || need.most < 1) return need;
  int64_t awaited = 0;
  ThingAwaited(p, thing, awaited);
  need.most = std::max<int64_t>(0, need.most - awaited);
  if (need.most < 1) need.why = "needs_comes_already";
  return need;
}

bool HasUseFor(Player& p, int thing, int64_t count) {
  const Need need = StillToBuy(p, thing);
  if (count <= need.most) return true;
  if (need.most > 0) p.Notice("needs_only", {std::to_string(need.most)});
  else p.Notice(need.why);
  return false;
}

bool PayFor(Player& p, const Amounts& goods, const Amounts& price) {
  auto isUseless = [&](const ThingCount& each) {
    return each.thing > 0 && StillToBuy(p, each.thing).most < each.count;
  };
  // Of several, what is of no use becomes something else.
  if (std::ranges::all_of(goods, isUseless))
    for (const ThingCount& each : goods) if (!HasUseFor(p, each.thing, each.count)) return false;
  return Pay(p, price) || (p.Error(NotPossibleNow), false);
}

Amounts WithUse(Player& p, const Amounts& prizes) {
  Amounts useful;
  for (const ThingCount& prize : prizes) {
    auto instead = ConfigManager::Get<InsteadCfgLoader>()->GetConfig(prize.thing);
    const int64_t needed = instead ? std::min(prize.count, StillOfUse(p, prize.thing).most) : prize.count;
    if (needed > 0) useful.push_back({prize.thing, needed});
    if (needed == prize.count) continue;
    for (const CompoundItem& each : instead->Things) useful.push_back({each.id, each.count * (prize.count - needed)});
  }
  return useful;
}

}  // namespace sandbox
