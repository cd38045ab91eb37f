#pragma once
#include <map>

#include "base/object.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/moments.h"

namespace sandbox {
class Item;
class Player;
struct Gains;

// What a player wears is seen on him and makes him stronger. Whoever changes a worn piece calls Grow, which asks here.
std::map<int, Ref<Item>> PiecesInUse(Player& player);  // by their places; with the best of his weapons
// Which is in his hand, so that everybody who looks at what he wears finds it; the others are kept.
void TakeUpBestWeapon(Player& player);
int64_t AddWorn(Player& player, Gains& gains);  // what they give, and all that is forged into them; and their power
void ShowClothes(Player& player);
inline constinit Moment<Player&> ClothesChanged;  // he wears something else, or fights in another style
// The wings that are seen on him: those that he wears, or others that have grown with him.
int ShownWings(Player& player);
void WearGrownWings(Player& player, int wings);  // or no longer, if he does
// Whether a thing may be moved there: a piece that is worn only to its own place, and only by somebody who can wear
// it. What has ways of its own, such as skills, goes nowhere.
bool Fits(Player& player, const Item& thing, int view, int slot);
bool HasRunOut(Player& player, const Item& piece);  // it was his for a time, and gives nothing any more
int WeaponTypeOf(const Item& weapon);  // also its place among those that are kept

}  // namespace sandbox
