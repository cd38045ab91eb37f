#pragma once  // To know a player's progress at a festival: FestivalTasks
// To claim the rewards of a festival: TakeAtParty
#include "net/wire/said.h"
#include "records/rows.h"

struct FestivalTasks : RecordOf<FestivalTasks> {
  int32_t kind = 0, done = 0;
  RECORD("GrandQuestRec", kind, done);
};

struct TakeAtParty {  // claims a gift, a draw or a reward of that part, or asks for the ranking of spenders
  int32_t activity = 0, part = 0;
  std::optional<int32_t> reward;  // which one, if there are several
  COMMAND(CLIENT_CUSTOMMSG_NEW_ACTIVITY_GRAND_GET, activity, part, reward);
};
struct PartySpender {
  std::string player;
  int32_t sex = 0;
  WIRE(player, sex);
};
struct PartySpenders {  // the players who have spent most
  std::vector<PartySpender> places;
  SUBMESSAGE(SERVER_CUSTOMMSG_GRAND_MSG, 1, places);
};
struct DrawnAtParty {
  std::vector<int32_t> things;
  SUBMESSAGE(SERVER_CUSTOMMSG_GRAND_MSG, 3, things);
};
