#pragma once
#include <map>

#include "base/object.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/moments.h"

namespace sandbox {
class Item;
class Player;
struct Gains;

// The gear that a player wears changes looks and strength. After changing a worn piece call Grow, which reads it here.
std::map<int, Ref<Item>> PiecesInUse(Player& player);  // by place; includes the best of the player's weapons
// Moves the best weapon into the player's hand, so that others see it. The other weapons are kept.
void TakeUpBestWeapon(Player& player);
// Adds the gains of all pieces and of everything forged into them; returns their power.
int64_t AddWorn(Player& player, Gains& gains);
void ShowClothes(Player& player);
inline constinit Moment<Player&> ClothesChanged;  // the player wears something else, or uses another fighting style
// The wings that others see: the worn ones, or grown ones.
int ShownWings(Player& player);
int GrownWingsOf(Player& player);  // the grown wings that help the player, even if others are shown; 0: none
void WearGrownWings(Player& player, int wings);  // or takes them off if the player wears them
// True if an item may be moved to that place. Gear fits only its own place, and only players who can wear it. Items
// with their own rules, such as skills, can't be moved.
bool Fits(Player& player, const Item& thing, int view, int slot);
// For pieces with a time limit that is over; they give nothing any more.
bool HasRunOut(Player& player, const Item& piece);
int WeaponTypeOf(const Item& weapon);  // also its place among the kept weapons

}  // namespace sandbox
