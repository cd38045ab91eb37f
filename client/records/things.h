#pragma once  // To move, use or sell an item: MoveThing, UseThing, SellThings, SalvageThings
// To tidy the bag: TidyBag
// To pick up an item: PickUpThing
// To rename a role or guild: TakeNewName
#include "net/wire/said.h"
#include "records/rows.h"

// ---- moving

struct MoveThing {
  int32_t from = 0;  // a container
  ThingPlace thing;
  int32_t to = 0, place = 0;  // `place` 0: joins other items of its kind
  COMMAND(CLIENT_CUSTOMMSG_MOVEITEM, from, thing, to, place);
};
struct TidyBag {
  int32_t bag = 0, first = 1, last = 0;  // `first` and `last` are the places to tidy
  COMMAND(CLIENT_CUSTOMMSG_ARANGEITEM, bag, first, last);
};
struct TakeLeftOver {  // takes an item that had no room in the bag
  ThingPlace thing;
  COMMAND(CLIENT_CUSTOMMSG_GET_SURPLUS_BAG_ONE_PART, thing);
};
struct TakeAllLeftOver {
  COMMAND(CLIENT_CUSTOMMSG_GET_SURPLUS_BAG);
};

// ---- using

struct UseThing {
  int32_t bag = 0;
  ThingPlace thing;
  std::optional<HowMany> count;  // none: one
  std::optional<int32_t> choice;  // the index of the chosen result, from 0
  COMMAND(CLIENT_CUSTOMMSG_USEITEM, bag, thing, count, choice);
};
struct UseThings {
  int32_t bag = 0;
  ThingPlace thing;
  HowMany count;
  std::optional<int32_t> choice;
  COMMAND(CLIENT_CUSTOMMSG_USEITEM_AMOUNT, bag, thing, count, choice);
};

// ---- selling and destroying

struct SellThings {  // sells items of the bag
  std::vector<ThingPlace> things;
  COMMAND(CLIENT_CUSTOMMSG_AUTO_SELL, things);
};
struct SalvagePiece {  // dissolves a single piece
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
struct DestroyGain {  // destroys an item gained on the cross server
  ThingPlace thing;
  COMMAND(CLIENT_CUSTOMMSG_DESTROY_CROSSBAG_ITEM, thing);
};

// ---- items on the ground

struct LyingThing {
  int64_t key = 0;
  int32_t automatic = 0;  // above 0: it is picked up automatically, from any distance
  int32_t thing = 0;
  int64_t owner = 0;  // the ID of the role; 0: nobody
  MivoPoint at;
  int32_t whose = 0;  // an E_DROP_OWNER_MODE
  WIRE(key, automatic, thing, owner, at, whose);
};
struct LyingKeys : RecordOf<LyingKeys> {  // a record of the scene: the keys of all items on the ground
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
struct ThingFreed {  // everybody can pick it up now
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

// ---- new names

struct TakeNewName {
  int32_t bag = 0;
  ThingPlace card;  // the card that allows it; -1: the new name is free
  std::string name;
  int32_t whose = 0;  // 1: the role's name, 2: the guild's name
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
