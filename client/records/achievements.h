#pragma once  // To know a player's achievements, and the progress of the others: ReachedDeeds, DeedSteps
#include "net/wire/said.h"
#include "records/rows.h"

struct ReachedDeeds : RecordOf<ReachedDeeds> {
  int32_t achievement = 0, claimed = 0;
  RECORD("achievement_complete_rec", achievement, claimed);
};
struct DeedSteps : RecordOf<DeedSteps> {
  int32_t achievement = 0, progress = 0;
  RECORD("achievement_schedule_rec", achievement, progress);
};

struct ClaimAchievement {
  int32_t achievement = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_ACHIEVEMENT_REWARD, achievement);
};
