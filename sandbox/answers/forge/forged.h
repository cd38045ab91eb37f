#pragma once
#include <cstdint>
#include <vector>

#include "sandbox/world/prices.h"
#include "tables/equipment.h"

namespace sandbox {
class Item;
class Player;
class ServerObject;

// What players add to worn gear: levels, gems, refining and so on. Weapons share all of it except rerolled properties,
// because it belongs to the weapon box. So OwnerAt returns the thing that keeps gems, refining and enchanting of a
// place, or none if nothing is worn there.
ServerObject* OwnerAt(Player& player, int slot);
// Returns the piece that decides what is possible at a place, as on screens: the worn one; for weapons the one with the
// highest `column`.
Row<EquipMainCfg> BestAt(Player& player, int slot, int EquipMainCfg::* column);
// True for pieces with a time limit; nothing is built into them that would be lost.
bool IsLent(const Item& piece);

constexpr double TalentStep = 0.1;  // what refining wings once adds to "WingTalent"

constexpr int VipGroove = 3;  // the last place for gems works only for VIPs
bool IsOpen(Player& player, int slot, int groove);

// Returns the sum of all gains: levels of places, gems, suits, rerolled properties, and bonuses for the whole gear.
// They are packed properties.
std::vector<int64_t> ForgedGains(Player& player);
Amounts GemsIn(const ServerObject& piece);
Amounts SuitPrice(const Item& piece, int level);  // the price of that suit level; empty if the piece has none
// Bonus by refining and enchanting: 0.1 adds 10% to what the piece gives.
double ForgedShare(Player& player, int slot);
// Returns the grade of a piece, independent of where it is worn: its random properties and what is built into it.
// Levels of the place and the weapon box don't count.
int GradeOf(Item& piece);
void TellGrade(Item& piece);
// Gives back what the player has worked into a piece, before it goes to others for a fixed price.
void TakeWorkOut(Player& player, Item& piece);
void TellOfPieces(Player& player);  // updates the grades, and what clients show about worn pieces

}  // namespace sandbox
