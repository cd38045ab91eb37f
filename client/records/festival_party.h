#pragma once  // To know what a player has done at a festival, and take what it gives: FestivalTasks, TakeAtParty
#include "net/wire/said.h"
#include "records/rows.h"

struct FestivalTasks : RecordOf<FestivalTasks> {
  int32_t kind = 0, done = 0;
  RECORD("GrandQuestRec", kind, done);
};

struct TakeAtParty {  // what that part of it has: a gift, a draw, a reward; or the list of those who have spent most
  int32_t activity = 0, part = 0;
  std::optional<int32_t> reward;  // one of several
  COMMAND(CLIENT_CUSTOMMSG_NEW_ACTIVITY_GRAND_GET, activity, part, reward);
};
struct PartySpender {
  std::string player;
  int32_t sex = 0;
  WIRE(player, sex);
};
struct PartySpenders {  // who has spent most, the first places
  std::vector<PartySpender> places;
  SUBMESSAGE(SERVER_CUSTOMMSG_GRAND_MSG, 1, places);
};
struct DrawnAtParty {
  std::vector<int32_t> things;
  SUBMESSAGE(SERVER_CUSTOMMSG_GRAND_MSG, 3, things);
};
