#pragma once  // To say what becomes of things: MoveThing, TidyBag, UseThing, SellThings, SalvageThings, PickUpThing
#include "net/wire/said.h"

// ---- from one place to another

struct MoveThing {
  int32_t from = 0;  // a container
  ThingPlace thing;
  int32_t to = 0, place = 0;  // without a place it joins others of its kind
  COMMAND(CLIENT_CUSTOMMSG_MOVEITEM, from, thing, to, place);
};
struct TidyBag {
  int32_t bag = 0, first = 1, last = 0;  // the places that it has
  COMMAND(CLIENT_CUSTOMMSG_ARANGEITEM, bag, first, last);
};
struct TakeLeftOver {  // what had no room in the bag
  ThingPlace thing;
  COMMAND(CLIENT_CUSTOMMSG_GET_SURPLUS_BAG_ONE_PART, thing);
};
struct TakeAllLeftOver { COMMAND(CLIENT_CUSTOMMSG_GET_SURPLUS_BAG); };

// ---- used

struct UseThing {
  int32_t bag = 0;
  ThingPlace thing;
  std::optional<HowMany> count;   // one
  std::optional<int32_t> choice;  // of the things that it may become, from 0 on
  COMMAND(CLIENT_CUSTOMMSG_USEITEM, bag, thing, count, choice);
};
struct UseThings {
  int32_t bag = 0;
  ThingPlace thing;
  HowMany count;
  std::optional<int32_t> choice;
  COMMAND(CLIENT_CUSTOMMSG_USEITEM_AMOUNT, bag, thing, count, choice);
};

// ---- gone for good

struct SellThings {  // out of the bag
  std::vector<ThingPlace> things;
  COMMAND(CLIENT_CUSTOMMSG_AUTO_SELL, things);
};
struct SalvagePiece {  // the same for one piece
  ThingPlace piece;
  COMMAND(CLIENT_CUSTOMMSG_REQ_RESOLVE_EQUIPMENT, piece);
};
struct SalvagePieces {
  std::vector<ThingPlace> things;
  COMMAND(CLIENT_CUSTOMMSG_REQ_RESOLVE_EQUIPMENT_ALL, things);
};
struct SalvageThings {
  int32_t bag = 0;
  std::vector<ThingPlace> things;
  COMMAND(CLIENT_CUSTOMMSG_RESOLVE_ITEM_TO_ITEMS, bag, things);
};
struct DestroyGain {  // from the cross server
  ThingPlace thing;
  COMMAND(CLIENT_CUSTOMMSG_DESTROY_CROSSBAG_ITEM, thing);
};
