#pragma once
#include <vector>

#include "sandbox/answers/role/gains.h"

namespace sandbox {
class Item;
class Player;

constexpr int MountsOpen = 3, WingsOpen = 7, PetsOpen = 10, AlliesOpen = 11;  // functions

void BringAlly(Player& player);           // who fights with him, to his side
void TellLore(Player& player);            // what his allies give grows with it: also those who have just come
void Teach(Player& player, int skill);    // to his allies: as they know it, or the first level of a new one
std::vector<int> SkillsOf(Item& companion);  // each at the level that it knows
void Ride(Player& player, bool rides);    // as fast as his mount goes
int64_t WonPets(Player& player);           // he knows all of them from the beginning; wings that grow are none
int64_t WonAllies(Player& player);
int64_t PowerOfPets(Player& player);       // without wings, too
void MeetFirst(Player& player, int function);  // who comes with the pets or allies, when nobody is shown how they open
void GiveMount(Player& player, int levels);  // the one that the first mount has become after so many

}  // namespace sandbox
