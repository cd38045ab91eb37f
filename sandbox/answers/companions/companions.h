#pragma once
#include <vector>

#include "sandbox/answers/role/gains.h"

namespace sandbox {
class Item;
class Player;

constexpr int MountsOpen = 3, WingsOpen = 7, PetsOpen = 10, AlliesOpen = 11;  // IDs of functions

void BringAlly(Player& player);           // brings the ally who fights for the player
void TellLore(Player& player);            // raises the strength of all allies by their lore, also of new ones
void Teach(Player& player, int skill);    // to the allies; a skill that they know keeps its level
std::vector<int> SkillsOf(Item& companion);  // each with the level that the companion knows
void Ride(Player& player, bool rides);    // with the speed of the mount
// Without wings; all pets are in the bag from the start, but only some are won.
int64_t WonPets(Player& player);
int64_t WonAllies(Player& player);
int64_t PowerOfPets(Player& player);       // without wings
int64_t PowerOfMount(Player& player);
// Gives the first pet or ally if the function opens without an announcement.
void MeetFirst(Player& player, int function);
void GiveMount(Player& player, int levels);  // the mount that the first one has become after `levels`

}  // namespace sandbox
