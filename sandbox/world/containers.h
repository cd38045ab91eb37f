#pragma once  // To name a container of a player: p.Bag(Worn), p.Bag(Mounts)
// content/sandbox/views.tsv says how much each holds.

namespace sandbox {

constexpr int Worn = 1, Weapons = 29, Bag = 6, Store = 26, OfCrossServer = 27;
constexpr int LeftOver = 12;  // next to the bag: items that had no room in it
constexpr int OfBuffs = 3, OfSkills = 4, OfAttacks = 5, OfLore = 20;  // OfLore: what companions teach the player
constexpr int SoulBox = 10, SoulBag = 11, RuneBox = 13, RuneBag = 14;  // the boxes are worn
// Fighting: the ally at the player's side; AtRest: the others.
constexpr int Mounts = 15, Pets = 18, Fighting = 16, AtRest = 17;
constexpr int OfMount = 21, OfAllies = 25;  // the gear of mounts and allies
constexpr int OfBeasts = 22, GreatBeasts = 23, WornByBeasts = 24;
constexpr int Shed = 19, Pictures = 28;

}  // namespace sandbox
