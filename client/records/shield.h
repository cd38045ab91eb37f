#pragma once
#include "net/wire/said.h"
#include "records/kinds.h"
#include "records/rows.h"

// The skills of the player's shield.
struct ShieldSkills : RecordOf<ShieldSkills> {
  int32_t position = 0;
  int32_t level = 0;
  RECORD("shield_skill_rec", position, level);
};

struct RaiseShield {
  SUBCOMMAND(CLIENT_CUSTOMMSG_REQ_SHIELD_MSG, 1);
};       // raises the shield by a level
struct RaiseShieldRank {
  SUBCOMMAND(CLIENT_CUSTOMMSG_REQ_SHIELD_MSG, 2);
};
struct ResolveShieldParts {
  std::vector<ThingsOfAKind> parts;
  SUBCOMMAND(CLIENT_CUSTOMMSG_REQ_SHIELD_MSG, 3, parts);
};
struct TeachShield {
  int32_t position = 0;  // of the skill
  SUBCOMMAND(CLIENT_CUSTOMMSG_REQ_SHIELD_MSG, 4, position);
};
