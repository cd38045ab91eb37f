#pragma once
#include "core/opening.h"
#include "net/net_view.h"

struct SeeTitle {
  int title = 0;
  OPENS("TitleDetailedUIPanel", title);
};

struct OfferTitle {
  int thing = 0;  // the item that gives the title
  E_VIEW_ID_DEF bag = VIEW_ID_EQUIP_BAG;
  int slot = 0;
  OPENS("TitleObtainUIPanel", thing, bag, slot);
};
