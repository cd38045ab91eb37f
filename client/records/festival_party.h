#pragma once  // To know what a player has done at a festival: FestivalTasks
#include "records/rows.h"

struct FestivalTasks : RecordOf<FestivalTasks> {
  int32_t kind = 0, done = 0;
  RECORD("GrandQuestRec", kind, done);
};
