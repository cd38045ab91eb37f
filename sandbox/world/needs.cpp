/*
 * Works out how many more of an item a player can use, and refuses sales or swaps prizes by that
 * number. Features answer ThingOffered through Need::Takes, which sums the demand; StillOfUse adds
 * demand from recipes and subtracts what the player owns. StillToBuy narrows this to functions
 * that are open now and to items not yet on their way. Sales build on StillToBuy, while WithUse
 * asks StillOfUse, so prizes for a function that is still closed are kept.
 */
#include "sandbox/world/needs.h"

#include <algorithm>

#include "records/functions.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/player.h"
#include "sandbox/world/view.h"
#include "tables/equipment.h"
#include "tables/functions.h"
#include "tables/homes.h"
#include "tables/needs.h"
#include "tables/recipes.h"

namespace sandbox {

// Returns the function if the player can't use it yet, or none if it is open.
static Row<ButtonControl> ClosedFunction(Player& p, int function) {
  const auto state = FunctionStates::Of(p).Find(function);
  const auto status = ButtonStatus(state ? state->status : 0);
  const bool isClosed = status == ButtonStatus::ButtonStatus_Lock || status == ButtonStatus::ButtonStatus_Hide;
  return isClosed ? FindFunction(function) : nullptr;
}
// An empty `why` marks a Need without limit, so the first call replaces the huge initial `most`
// and later calls add to it. Takes(a, 3) and then Takes(b, 2) with b closed give `most` 5 and
// `now` 3.
void Need::Takes(int function, int64_t count, const char* notice) {
  most = std::min(Always, (why.empty() ? 0 : most) + count);
  if (why.empty()) why = notice;
  const auto closed = who ? ClosedFunction(*who, function) : nullptr;
  if (!closed) now = std::min(Always, now + count);
  else if (about.empty()) about = {closed->Name, closed->Target};
}

static Need StillOfUse(Player& p, int thing, std::vector<int> askedFor);

// Adds how many are needed to craft other items that are of use. `askedFor` are the items that the question began with:
// recipes may form a circle.
static void AddRecipes(Player& p, int thing, Need& need, const std::vector<int>& askedFor) {
  const auto add = [](int64_t& sum, int64_t made, int count) {
    sum = made >= Need::Always ? Need::Always : std::min(Need::Always, sum + made * count);
  };
  for (auto& [group, recipes] : ConfigManager::Get<CompsiteItemCfgLoader>()->GetData())
    for (const CompsiteItemCfg& recipe : recipes)
      for (const CompoundItem& part : recipe.NeedItemList) {
        if (part.id != thing || std::ranges::count(askedFor, recipe.GetItem) > 0) continue;
        // The callee gets its own copy of `askedFor`, so the list holds just the chain that led
        // here: two ways to the same product both count, but a circle ends.
        const Need made = StillOfUse(p, recipe.GetItem, askedFor);
        add(need.most, made.most, part.count);
        // It is Takes that raises `now`, so a product without limit still has 0 there and must be
        // read as Always.
        add(need.now, made.why.empty() ? Need::Always : made.now, part.count);
      }
}

static Need StillOfUse(Player& p, int thing, std::vector<int> askedFor) {
  if (thing < 0) return {};  // a currency
  Need need{.who = &p};
  ThingOffered(p, thing, need);
  if (need.why.empty()) return need;
  askedFor.push_back(thing);
  AddRecipes(p, thing, need, askedFor);
  int64_t has = p.HomeOf(thing).Count(thing);
  for (int place : {LeftOver, Shed, Store, OfCrossServer}) has += p.Bag(place).Count(thing);
  // Owned items count against both: with `most` 5, `now` 3 and 4 owned, 1 and 0 are left.
  need.most = std::max<int64_t>(0, need.most - has);
  need.now = std::max<int64_t>(0, need.now - has);
  return need;
}
Need StillOfUse(Player& p, int thing) { return StillOfUse(p, thing, {}); }

Need StillToBuy(Player& p, int thing) {
  if (thing > 0 && !IsThing(thing)) return {.most = 0, .why = "question_void"};  // an update has removed it
  Need need = StillOfUse(p, thing);
  if (!need.notYet.empty()) return {.most = 0, .why = need.notYet, .about = need.about};
  int64_t awaited = 0;
  ThingAwaited(p, thing, awaited);
  // A piece of gear is never used up, but the player should see the one that comes before buying a second.
  if (need.why.empty() && awaited > 0 && FindPiece(thing)) return {.most = 0, .why = "needs_comes_already"};
  if (need.why.empty() || need.most < 1) return need;
  // Something is still needed, but not for the functions that are open. Takes has put the first
  // closed one into `about`.
  if (need.now < 1) return {.most = 0, .why = "needs_opens_later", .about = need.about};
  need.most = need.now;
  need.most = std::max<int64_t>(0, need.most - awaited);
  if (need.most < 1) need.why = "needs_comes_already";
  return need;
}

bool HasUseFor(Player& p, int thing, int64_t count) {
  const Need need = StillToBuy(p, thing);
  if (count <= need.most) return true;
  if (need.most > 0) p.Notice("needs_only", {std::to_string(need.most)});
  else p.Notice(need.why, need.about);
  return false;
}

bool HasUseForSome(Player& p, const Amounts& goods) {
  const auto isUseless = [&](const ThingCount& each) {
    return each.thing > 0 && StillToBuy(p, each.thing).most < each.count;
  };
  // One useful part sells the bundle; a part is useless if the player can't use its full count. If
  // all fail, the first does too, so the call below returns false.
  if (goods.empty() || !std::ranges::all_of(goods, isUseless)) return true;
  return HasUseFor(p, int(goods.front().thing), goods.front().count);  // tells the player why not
}

bool PayFor(Player& p, const Amounts& goods, const Amounts& price) {
  return HasUseForSome(p, goods) && (Pay(p, price) || (p.Error(NotPossibleNow), false));
}

Amounts WithUse(Player& p, const Amounts& prizes) {
  Amounts useful;
  for (const ThingCount& prize : prizes) {
    auto instead = ConfigManager::Get<InsteadCfgLoader>()->GetConfig(prize.thing);
    int64_t coming = 0;  // the same item may be among the prizes twice
    for (const ThingCount& each : useful) coming += each.thing == prize.thing ? each.count : 0;
    // Without a row in the table, a prize stays whole. Otherwise, of 5 won with 3 of use and 1
    // already in `useful`, 2 stay and 3 are replaced.
    const int64_t needed =
        instead ? std::clamp<int64_t>(StillOfUse(p, prize.thing).most - coming, 0, prize.count) : prize.count;
    if (needed > 0) useful.push_back({prize.thing, needed});
    // This also guards the next loop: where `instead` is null, `needed` equals the count.
    if (needed == prize.count) continue;
    for (const CompoundItem& each : instead->Things) useful.push_back({each.id, each.count * (prize.count - needed)});
  }
  return useful;
}

}  // namespace sandbox
