#pragma once  // To know to whom a spy's errand leads now: SpyTargets, of the scene
#include "net/wire/said.h"
#include "records/rows.h"

struct SpyTargets : RecordOf<SpyTargets> {
  int64_t object = 0;
  RECORD("scene_object_rec", object);
};

struct ChooseDisguise {
  std::string disguise;  // the buff, and what it costs, as "ChooseCamp" and "ChooseSpend" of "system_cfg" have it
  SUBCOMMAND(CLIENT_CUSTOMMSG_ADD_BUFF, 0, disguise);
};
struct HeardOut {  // he has heard what somebody had to say
  int64_t who = 0;
  SUBCOMMAND(CLIENT_CUSTOMMSG_ADD_BUFF, 1, who);
};
