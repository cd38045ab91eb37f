#pragma once  // To know the name of a thing or currency, its look, and how many the player has: GameItemUtil::GetItemName, FindLook, CountOf
#include "net/net_view.h"
#include "tables/things.h"

// What a thing is called, how it looks, and how many of it the player has. One number names a thing: the config id
// of an item, a piece of equipment, a rune, a soul or a skill; below 0 it is a currency, see CapitalType.
//
//   SetText(ui.name, GameItemUtil::GetItemName(thing));
//   if (CountOf(thing) >= 3) ...
struct ItemLook {
  int thing = 0;
  std::string photo;  // none: no table has it
  int color = -1;  // how good it is; below 0 it has no quality
  int star = 0, rank = 0;
};
ItemLook FindLook(int thing);
ItemLook FindDropLook(int thing);  // in lists of what something leaves behind: items have their small picture there
ItemLook FindGoodsLook(int thing);  // the same, but only items and gear have a picture
ItemLook FindLook(const Ref<NetObject>& thing);  // of this very one

int64_t CountOf(int thing);  // that the player has, in the container of its kind
inline int64_t CountOf(CapitalType currency) { return CountOf(ThingOf(currency)); }
int64_t CountOf(int thing, E_VIEW_ID_DEF container);
ThingCount GoldFor(int64_t price);  // bound gold where he has enough of it, or else gold: the server takes the same

namespace GameItemUtil {
std::string GetItemName(int thing);  // in its colour, when it has one
std::string GetItemPhoto(int thing);  // the small one, where an item has two
int GetItemAmountByConfigID(int item);  // in the bag where its kind lies
int GetCapitalNum(int currency);  // whatever its number is, as in the next
std::string GetCapitalPhoto(int currency);
}  // namespace GameItemUtil
