#pragma once  // To have things made of others, and to know what came of it: MakeGem, MakeSoul, MakeOutcome
#include "net/wire/said.h"

// What all of them answer.
struct MakeOutcome {
  static constexpr int32_t Made = 1;
  int32_t result = 0;             // anything but Made is a failure
  int32_t group = 0;              // of the recipe; or why it failed, E_COMPOUND_FAILD_ENUM
  std::optional<int32_t> recipe;  // in that group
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

struct MakeGem {  // or a piece of a picture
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
  ChosenSoul first, second;  // which go into it, where the player minds
  COMMAND(CLIENT_CUSTOMMSG_COMPOUND_SOULS, group, recipe, first, second);
};
struct SoulMade {
  MakeOutcome outcome;
  MESSAGE(SERVER_CUSTOMMSG_COMPOUND_SOULS, outcome);
};

struct MakeWings {
  int32_t rank = 0;
  ThingPlace wings = -1;  // the old ones, where it takes any
  int32_t profession = 0;
  std::vector<ThingPlace> feathers;
  COMMAND(CLIENT_CUSTOMMSG_COMPOUND_WING, rank, wings, profession, feathers);
};
struct WingsMade {
  static constexpr int32_t Made = 1;
  int32_t result = 0;  // anything but Made is a failure
  MESSAGE(SERVER_CUSTOMMSG_WING_COMPOUND_RESULT, result);
};
