#pragma once
#include "core/opening.h"
#include "net/net_object.h"
#include "net/net_view.h"
#include "tables/activity_templates.h"

struct ChooseFromChest {
  int slot = 0;  // a slot of the bag
  std::optional<int> thing;
  OPENS("ItemSelectPanel", slot, thing);
};

struct ChoosePrizes {  // the rewards of an activity
  Ref<Box<Row<ConditionRow>>> goal;
  OPENS("ItemSelectPanel", goal);
};

struct BreakDown {
  Ref<NetObject> piece;
  OPENS("ItemResolvePanel", piece);
};

struct SellGear {
  std::optional<int> tab;  // 1: for money, 2: for materials, 3: for the guild
  OPENS("SellEquipPanel", tab);
};

struct SpendFullJade {
  int slot = 0;  // a slot of the bag
  OPENS("ExprienceTimesPamel", slot);
};

struct ChooseName {
  int what = 0;  // the player or the guild, as the card's SubType says
  std::optional<int> card;  // the card's slot in the bag
  OPENS("RenamePanel", what, card);
};

struct OfferForSale {
  Ref<NetObject> thing;
  E_VIEW_ID_DEF bag = VIEW_ID_EQUIP_BAG;
  int slot = 0;
  OPENS("ExchangesDealUIPanel", thing, bag, slot);
};
