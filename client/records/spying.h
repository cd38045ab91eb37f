#pragma once  // To know where a spy's quest leads now: SpyTargets, a record of the scene
#include "net/wire/said.h"
#include "records/rows.h"

struct SpyTargets : RecordOf<SpyTargets> {
  int64_t object = 0;
  RECORD("scene_object_rec", object);
};

struct ChooseDisguise {
  std::string disguise;  // the buff and its price, as in "ChooseCamp" and "ChooseSpend" of "system_cfg"
  SUBCOMMAND(CLIENT_CUSTOMMSG_ADD_BUFF, 0, disguise);
};
struct HeardOut {  // the player has listened to that person
  int64_t who = 0;
  SUBCOMMAND(CLIENT_CUSTOMMSG_ADD_BUFF, 1, who);
};
