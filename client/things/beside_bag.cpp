#include "things/beside_bag.h"

#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "records/finds.h"
#include "records/things.h"
#include "things/bag_requests.h"

static constexpr E_VIEW_ID_DEF places[] = {VIEW_ID_STORE, VIEW_ID_SURPLUS_BAG, VIEW_ID_TREASURE_BAG};

int64_t BesideBag::Count(int thing) {
  int64_t count = 0;
  for (E_VIEW_ID_DEF place : places) count += CountOf(thing, place);
  return count;
}

std::vector<BesideBag::Stack> BesideBag::StacksFor(const Things& cost) {
  std::vector<Stack> stacks;
  for (const ThingCount& need : cost) {
    int64_t missing = need.thing > 0 ? need.count - CountOf(need.thing) : 0;
    for (E_VIEW_ID_DEF place : places)
      if (const Ref<NetView> view = missing > 0 ? NetObjectManager::GetView(place) : nullptr)
        view->EnumerateOcuppied([&](int, const Ref<NetObject>& stack) {
          if (stack->ConfigID() != need.thing) return true;
          stacks.push_back({stack, place});
          missing -= std::max(1, stack->GetPropInt("Amount"));
          return missing > 0;
        });
  }
  return stacks;
}

std::vector<EarnedPrize> EarnedPrizes::For(const Things& cost) {
  std::vector<EarnedPrize> all;
  for (const ClassInfo* info : ClassesOf(typeid(EarnedPrizes)))
    for (const EarnedPrize& prize : info->Make().As<EarnedPrizes>()->Waiting())
      if (std::ranges::any_of(cost, [&](const ThingCount& need) {
        return need.thing == prize.thing && CountOf(need.thing) < need.count;
      }))
        all.push_back(prize);
  return all;
}

void BesideBag::Bring(const std::vector<Stack>& stacks) {
  for (auto& [thing, place] : stacks)
    if (place == VIEW_ID_STORE)
      Send(MoveThing{
          .from = place, .thing = thing, .to = VIEW_ID_EQUIP_BAG, .place = BagRequests::FreePlace(VIEW_ID_EQUIP_BAG)});
    else if (place == VIEW_ID_SURPLUS_BAG) Send(TakeLeftOver{.thing = thing});
  if (std::ranges::count(stacks, VIEW_ID_TREASURE_BAG, &Stack::place)) Send(TakeFindsHome{});
}
