#pragma once  // To know the ladder's quests of the day: LadderTasks
// To follow the search for a ladder match: LadderMatch
#include "net/wire/said.h"
#include "records/rows.h"

struct LadderTasks : RecordOf<LadderTasks> {
  int32_t task = 0, text = 0, target = 0, progress = 0, unused = 0, claimed = 0;
  RECORD("cross_1v1_task_rec", task, text, target, progress, unused, claimed);
};


enum C1V1_STATUS : int32_t { C1V1S_REMOVE_MATCH = -1, C1V1S_MATCHING, C1V1S_CONFIRM, C1V1S_START };
struct LadderRival {
  int64_t role = 0;
  std::string name;
  int32_t roleKey = 0, level = 0, streak = 0, won = 0, played = 0, server = 0;
  Variant unused = 0;
  WIRE(role, name, roleKey, level, unused, unused, streak, won, played, server);
};
struct LadderMatch {
  C1V1_STATUS status = C1V1S_MATCHING;
  std::vector<LadderRival> both;  // empty until an opponent is found
  MESSAGE(SERVER_CUSTOMMSG_1V1_MATCH_CONFIRM, status, both);
};
struct AgreeToDuel {
  COMMAND(CLIENT_CUSTOMMSG_1V1_CONFIRM);
};
struct ClaimLadderTask {
  int32_t task = 0;
  COMMAND(CLIENT_CUSTOMMSG_1V1_TAKE_TASK, task);
};
