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

// Shared by souls and runes. Each level costs money and adds to what they give. Dismantling returns what was paid.

// Returns false if the player can't pay or there is no higher level.
bool CanRaise(Player& player, const Item& treasure, int highest, int currency, const std::string& cost);
bool Raise(Player& player, Item& treasure, int highest, int currency, const std::string& cost,
    std::span<const std::string> gains);
// Returns the places of treasures that the player can raise now, for LightFor.
template <auto RowOf, int container>
std::vector<int> PlacesToRaise(Player& player) {
  std::vector<int> places;
  for (auto& [place, thing] : player.Bag(container).Items())
    if (auto row = RowOf(*thing); row && CanRaise(player, *thing, row->MaxLevel, row->UpCapitalType, row->UpgradeExp))
      places.push_back(place);
  return places;
}
// Returns free places that something in the bag fits.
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
// Salvages everything in `places`. If one is empty or holds what can't be salvaged, returns false and takes nothing.
// `WorthOf` returns nothing for things that can't.
bool SalvagePlaces(
    Player& player, int container, const std::vector<ThingPlace>& places, Amounts (*WorthOf)(const Item&));

// Turns items of a type into their currency. If there are fewer, or other items among them, returns false and takes
// nothing.
bool SalvageKinds(Player& player, const std::vector<ThingsOfAKind>& kinds, int type);

// Raises a level without a price, for treasures that rise by experience.
void Lift(Item& treasure, std::span<const std::string> gains);

// Adds a new soul with the experience and money of those that it was made of. If the soul bag is full, it waits next to
// it. Returns none if there is no room anywhere.
Ref<Item> JoinSoul(Player& player, int soul, int64_t experience, int money);

int OpenRunePlaces(Player& player);

}  // namespace sandbox
