#pragma once  // To name a container of a player: p.Bag(Worn), p.Bag(Mounts); content/sandbox/views.tsv says how much each holds

namespace sandbox {

constexpr int Worn = 1, Weapons = 29, Bag = 6, Store = 26, OfCrossServer = 27;
constexpr int LeftOver = 12;  // beside the bag: what had no room in it
constexpr int OfBuffs = 3, OfSkills = 4, OfAttacks = 5, OfLore = 20;  // what companions teach him
constexpr int SoulBox = 10, SoulBag = 11, RuneBox = 13, RuneBag = 14;  // a box is worn
constexpr int Mounts = 15, Pets = 18, Fighting = 16, AtRest = 17;  // the ally beside him, and the others
constexpr int OfMount = 21, OfAllies = 25;  // what they wear
constexpr int OfBeasts = 22, GreatBeasts = 23, WornByBeasts = 24;
constexpr int Shed = 19, Pictures = 28;

}  // namespace sandbox
