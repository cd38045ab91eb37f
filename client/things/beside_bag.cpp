/*
 * Counts what the player owns outside his bag, and turns a list of costs into stacks that can
 * fetch what the bag lacks. StacksFor goes through the containers in the order of `places`, then
 * through the waiting prizes, until a need is covered. It sends nothing itself: each stack carries
 * a `bring` that sends its request when called.
 */
#include "things/beside_bag.h"

#include "net/network_manager.h"
#include "records/finds.h"
#include "records/things.h"
#include "things/bag_requests.h"
#include "things/earned_prizes.h"

static int64_t CountIn(const Things& things, int thing) {
  int64_t count = 0;
  for (const ThingCount& each : things) count += each.thing == thing ? each.count : 0;
  return count;
}

int64_t BesideBag::Count(int thing) {
  int64_t count = 0;
  for (E_VIEW_ID_DEF place : BesideBag::places) count += CountOf(thing, place);
  for (auto& prize : EarnedPrizes::OfHim()) count += CountIn(prize.things, thing);
  return count;
}

static void Bring(const Ref<NetObject>& stack, E_VIEW_ID_DEF place) {
  if (place == VIEW_ID_SURPLUS_BAG) return Send(TakeLeftOver{.thing = stack});
  if (place == VIEW_ID_TREASURE_BAG) return Send(TakeFindsHome{});  // all of them
  Send(MoveThing{
      .from = place, .thing = stack, .to = VIEW_ID_EQUIP_BAG, .place = BagRequests::FreePlace(VIEW_ID_EQUIP_BAG)});
}

std::vector<BesideBag::Stack> BesideBag::StacksFor(const Things& cost) {
  std::vector<Stack> stacks;
  bool bringsFinds = false;
  for (const ThingCount& need : cost) {
    int64_t missing = need.thing > 0 ? need.count - CountOf(need.thing) : 0;
    for (E_VIEW_ID_DEF place : BesideBag::places)
      if (const Ref<NetView> view = missing > 0 ? NetObjectManager::GetView(place) : nullptr)
        view->EnumerateOcuppied([&](int, const Ref<NetObject>& stack) {
          if (stack->ConfigID() != need.thing) return true;
          // One TakeFindsHome brings all finds, so only the first such stack gets a working
          // `bring`, even across several costs.
          const bool isBrought = place == VIEW_ID_TREASURE_BAG && std::exchange(bringsFinds, true);
          stacks.push_back({need.thing, stack, "", [stack, place, isBrought] {
            if (!isBrought) Bring(stack, place);
          }});
          // Whole stacks are brought, so it can be more than needed: with 5 missing, stacks of 3
          // and 4 leave 2, then -2, and the search ends.
          missing -= std::max(1, stack->GetPropInt("Amount"));
          return missing > 0;
        });
    if (missing < 1) continue;
    for (auto& prize : EarnedPrizes::OfHim()) {
      const int64_t its = CountIn(prize.things, need.thing);
      if (missing < 1 || its < 1) continue;
      // A prize is taken as a whole. If an earlier need has listed it already, this entry does
      // nothing when brought.
      const bool isBrought = std::ranges::count(stacks, prize.name, &Stack::prize) > 0;
      stacks.push_back({need.thing, nullptr, prize.name, isBrought ? [] {} : prize.take});
      missing -= its;
    }
  }
  return stacks;
}
