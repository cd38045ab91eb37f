#pragma once  // To say what becomes of things: MoveThing, TidyBag, UseThing, SellThings, SalvageThings, PickUpThing, TakeNewName
#include "net/wire/said.h"
#include "records/rows.h"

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
struct TakeAllLeftOver {
  COMMAND(CLIENT_CUSTOMMSG_GET_SURPLUS_BAG);
};

// ---- used

struct UseThing {
  int32_t bag = 0;
  ThingPlace thing;
  std::optional<HowMany> count;  // one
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

// ---- on the ground

struct LyingThing {
  int64_t key = 0;
  int32_t automatic = 0;  // above 0: it is picked up by itself, also from afar
  int32_t thing = 0;
  int64_t owner = 0;  // by his guid; 0: nobody
  MivoPoint at;
  int32_t whose = 0;  // E_DROP_OWNER_MODE
  WIRE(key, automatic, thing, owner, at, whose);
};
struct LyingKeys : RecordOf<LyingKeys> {  // of a scene: whose key leaves it has gone
  int64_t drop = 0;
  RECORD("npc_drop_rec", drop);
};
struct ThingsOnGround {
  std::vector<LyingThing> things;
  MESSAGE(SERVER_CUSTOMMSG_PICKUP_ITEM_LIST, things);
};
struct ThingGone {
  int64_t key = 0;
  MESSAGE(SERVER_CUSTOMMSG_DEL_PICKUP_ITEM_, key);
};
struct ThingFreed {  // for everybody
  int64_t key = 0;
  MESSAGE(SERVER_CUSTOMMSG_GIVEUP_PICKUP_ITEM, key);
};
struct PickUpThing {
  int64_t key = 0;
  COMMAND(CLIENT_CUSTOMMSG_PICKUP_DROP_ITEM, key);
};
struct GiveUpThing {
  int64_t key = 0;
  COMMAND(CLIENT_CUSTOMMSG_GIVEUP_PICKUP_DROP_ITEM, key);
};

// ---- another name, for a card

struct TakeNewName {
  int32_t bag = 0;
  ThingPlace card;  // -1: it is free
  std::string name;
  int32_t whose = 0;  // 1: the role's, 2: its guild's
  COMMAND(CLIENT_CUSTOMMSG_CHANGE_NAME, bag, card, name, whose);
};
struct RoleRenamed {
  bool isDone = false;
  MESSAGE(SERVER_CUSTOMMSG_MODIFY_ROLE_NAME_RES, isDone);
};
struct GuildRenamed {
  bool isDone = false;
  MESSAGE(SERVER_CUSTOMMSG_MODIFY_GUILD_NAME_RES, isDone);
};
