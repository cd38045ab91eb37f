#pragma once  // To know the name and look of an item or currency: GameItemUtil::GetItemName, FindLook
// To know how many of an item the player has: CountOf
#include "net/net_view.h"
#include "tables/things.h"

// The name, look and number of items. One number identifies them: the config ID of an item, a piece of equipment, a
// rune, a soul or a skill. Below 0 it is a currency, see CapitalType.
//
//   SetText(ui.name, GameItemUtil::GetItemName(thing));
//   if (CountOf(thing) >= 3) ...
struct ItemLook {
  int thing = 0;
  std::string photo;  // empty if no table has the item
  int color = -1;  // the quality; below 0: none
  int star = 0, rank = 0;
};
ItemLook FindLook(int thing);
ItemLook FindDropLook(int thing);  // for lists of drops, where items have small pictures
ItemLook FindGoodsLook(int thing);  // the same, but only items and equipment have a picture
ItemLook FindLook(const Ref<NetObject>& thing);  // the look of this particular item

int64_t CountOf(int thing);  // how many the player has, in the container for this kind of item
inline int64_t CountOf(CapitalType currency) { return CountOf(ThingOf(currency)); }
int64_t CountOf(int thing, E_VIEW_ID_DEF container);
// Bound gold if the player has enough, otherwise gold; the server charges the same way.
ThingCount GoldFor(int64_t price);

namespace GameItemUtil {
std::string GetItemName(int thing);  // in the colour of its quality
std::string GetItemPhoto(int thing);  // the small picture, if the item has two
int GetItemAmountByConfigID(int item);  // in the bag for this kind of item
int GetCapitalNum(int currency);  // `currency` may have any number, here and below
std::string GetCapitalPhoto(int currency);
}  // namespace GameItemUtil
