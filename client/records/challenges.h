#pragma once  // To know who has done what against the common enemy, how often he has taken heart, and the rings of the seasons
#include "net/wire/said.h"
#include "records/rows.h"

// Of a scene, the best first.
struct WorldChallengeRank : RecordOf<WorldChallengeRank> {
  int64_t damage = 0;
  std::string name;
  int32_t level = 0, fightPower = 0;
  int32_t lastBlow = 0;  // 1: his
  RECORD("worldchallenge_rank", damage, name, level, fightPower, lastBlow);
};
struct WorldChallengeCourage : RecordOf<WorldChallengeCourage> {
  int64_t role = 0;
  int32_t count = 0;
  RECORD("clone_inspire_worldchallenge_rec", role, count);
};

// Of a player.
struct SeasonRings : RecordOf<SeasonRings> {
  enum State : int32_t { Missed, Won, Running, NotYet };
  int32_t ring = 0, worn = 0;
  int32_t state = NotYet;
  std::string rank;  // that he has reached, as "seasonring_prop_cfg" has it
  RECORD("SeasonRankRec", ring, worn, state, rank);
};

// Of a scene: what has been picked up in the hall of souls.
struct PickedUpInHall : RecordOf<PickedUpInHall> {
  int32_t item = 0, count = 0;
  RECORD("bluster_pick_up_rec", item, count);
};

struct PutOnSeasonRing {
  int32_t ring = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_WEAR_SEASON_RING, ring);
};
struct TakeOffSeasonRing {
  int32_t ring = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_PUTOFF_SEASON_RING, ring);
};

// In the hall of souls, for gold.
struct CallGuardians {
  int32_t help = 0;  // GuardianHelp
  COMMAND(CLIENT_CUSTOMMSG_BLUSTER_COUNTER, help);
};
struct CallLordAlways {  // each time that he is there
  bool isOn = false;
  COMMAND(CLIENT_CUSTOMMSG_BLUSTER_AUTO_BOSS, isOn);
};
