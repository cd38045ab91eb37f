#pragma once  // To make an item from others: MakeGem, MakeSoul
// To know whether it has worked: MakeOutcome
#include "net/wire/said.h"

// The answer to all requests below.
struct MakeOutcome {
  static constexpr int32_t Made = 1;
  int32_t result = 0;             // Made, or anything else for a failure
  int32_t group = 0;              // the group of the recipe; after a failure an E_COMPOUND_FAILD_ENUM
  std::optional<int32_t> recipe;  // the number in the group
  WIRE(result, group, recipe);
};

struct MakeTicket {
  int32_t recipe = 0;
  COMMAND(CLIENT_CUSTOMMSG_COMPOUND_TICKETS, recipe);
};
struct TicketMade {
  MakeOutcome outcome;
  MESSAGE(SERVER_CUSTOMMSG_COMPOUND_TICKET, outcome);
};

struct MakeGem {  // makes a gem or a piece of a picture
  int32_t group = 0, recipe = 0;
  COMMAND(CLIENT_CUSTOMMSG_AUTO_COMPOUND_ITEMS, group, recipe);
};
struct GemMade {
  MakeOutcome outcome;
  MESSAGE(SERVER_CUSTOMMSG_COMPOUND_GEMS, outcome);
};

struct MakeEquipment {
  int32_t group = 0, rank = 0, part = 0;
  COMMAND(CLIENT_CUSTOMMSG_COMPOUND_EQUIPS, group, rank, part);
};
struct EquipmentMade {
  MakeOutcome outcome;
  MESSAGE(SERVER_CUSTOMMSG_COMPOUND_EQUIPS, outcome);
};

struct ChosenSoul {
  int64_t bag = -1;
  ThingPlace soul = -1;
  WIRE(bag, soul);
};
struct MakeSoul {
  int32_t group = 0, recipe = 0;
  ChosenSoul first, second;  // the souls to use, if the player has chosen any
  COMMAND(CLIENT_CUSTOMMSG_COMPOUND_SOULS, group, recipe, first, second);
};
struct SoulMade {
  MakeOutcome outcome;
  MESSAGE(SERVER_CUSTOMMSG_COMPOUND_SOULS, outcome);
};

struct MakeWings {
  int32_t rank = 0;
  ThingPlace wings = -1;  // the old wings, if the recipe needs any
  int32_t profession = 0;
  std::vector<ThingPlace> feathers;
  COMMAND(CLIENT_CUSTOMMSG_COMPOUND_WING, rank, wings, profession, feathers);
};
struct WingsMade {
  static constexpr int32_t Made = 1;
  int32_t result = 0;  // Made, or anything else for a failure
  MESSAGE(SERVER_CUSTOMMSG_WING_COMPOUND_RESULT, result);
};
