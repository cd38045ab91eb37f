#pragma once
#include <cstdint>
#include <vector>

#include "sandbox/world/prices.h"
#include "tables/equipment.h"

namespace sandbox {
class Item;
class Player;
class Thing;

// What has been made of worn things. Weapons share all of it but their washed lines: it belongs to the weapon box.
Thing* OwnerAt(Player& player, int slot);  // of gems, refining and soul casting; none when nothing is worn there
// What a place is judged by, as on screens: what is worn there, or of all his weapons the one with most of a column.
Row<EquipMainCfg> BestAt(Player& player, int slot, int EquipMainCfg::* column);
bool IsLent(const Item& piece);            // for a time: nothing is worked into it that would go with it

constexpr double TalentStep = 0.1;  // of "WingTalent": what refining wings once adds

constexpr int VipGroove = 3;  // the last one for gems counts for VIPs alone
bool IsOpen(Player& player, int slot, int groove);

// What all of it gives: levels of places, gems, suits, washed lines, and sums over all that is worn. Packed properties.
std::vector<int64_t> ForgedGains(Player& player);
Amounts GemsIn(const Thing& piece);
Amounts SuitPrice(const Item& piece, int level);  // what that level of its suit takes: nothing where it has none
double ForgedShare(Player& player, int slot);  // refining and soul casting: 0.1 is 10 % more of what the piece gives
// How good a piece is wherever it is worn: of what has been made of it all that goes with it, and its luck. What a place
// adds, or the weapon box, counts for any other one there as well.
int GradeOf(Item& piece);
void TellGrade(Item& piece);
void TellOfPieces(Player& player);  // how good they are, and for their tips what the places add where they are worn

}  // namespace sandbox
