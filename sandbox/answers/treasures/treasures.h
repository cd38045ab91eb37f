#pragma once
#include <algorithm>
#include <span>
#include <string>
#include <vector>

#include "records/kinds.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/world/player.h"
#include "sandbox/world/prices.h"
#include "sandbox/world/view.h"

namespace sandbox {

// What souls and runes have in common: each level costs money of their own and adds to what they give, and what is
// resolved brings back what it has cost.

// False when it can't be paid, or when there is no higher level.
bool CanRaise(Player& player, const Item& treasure, int highest, int currency, const std::string& cost);
bool Raise(Player& player, Item& treasure, int highest, int currency, const std::string& cost,
    std::span<const std::string> gains);
// The places of those that he can raise now, for LightFor.
template <auto RowOf, int container>
std::vector<int> PlacesToRaise(Player& player) {
  std::vector<int> places;
  for (auto& [place, thing] : player.Bag(container).Items())
    if (auto row = RowOf(*thing); row && CanRaise(player, *thing, row->MaxLevel, row->UpCapitalType, row->UpgradeExp))
      places.push_back(place);
  return places;
}
// The free places that one from his bag could take.
template <int bag, int container>
std::vector<int> PlacesToFill(Player& player) {
  std::vector<int> places;
  for (int place = 1; place <= player.Bag(container).capacity; ++place)
    if (!player.Bag(container).At(place) && std::ranges::any_of(player.Bag(bag).Items(), [&](auto& treasure) {
      return Fits(player, *treasure.second, container, place);
    }))
      places.push_back(place);
  return places;
}
// All of one container: false, and nothing is taken, when a place is empty or holds what nobody resolves.
// `WorthOf` gives nothing for those.
bool ResolveAll(Player& player, int container, const std::vector<ThingPlace>& places, Amounts (*WorthOf)(const Item&));

// Things of a type turn into their currency. False, and nothing is taken, when there are fewer, or others among them.
bool ResolveKinds(Player& player, const std::vector<ThingsOfAKind>& kinds, int type);

// The same for nothing, for what comes along with experience.
void Lift(Item& treasure, std::span<const std::string> gains);

// A new soul with the experience of those that went into it, and the money that had raised them. It waits beside the
// soul bag when that is full; none: nowhere is room.
Ref<Item> JoinSoul(Player& player, int soul, int64_t experience, int money);

int OpenRunePlaces(Player& player);

}  // namespace sandbox
