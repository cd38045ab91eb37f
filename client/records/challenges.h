#pragma once  // To know the ranking and the buffs in the fight against the common enemy: WorldChallengeRank
// To know a player's season rings: SeasonRings
#include "net/wire/said.h"
#include "records/rows.h"

// A record of the scene, the best player first.
struct WorldChallengeRank : RecordOf<WorldChallengeRank> {
  int64_t damage = 0;
  std::string name;
  int32_t level = 0, fightPower = 0;
  int32_t lastBlow = 0;  // 1: this player killed it
  RECORD("worldchallenge_rank", damage, name, level, fightPower, lastBlow);
};
struct WorldChallengeCourage : RecordOf<WorldChallengeCourage> {
  int64_t role = 0;
  int32_t count = 0;
  RECORD("clone_inspire_worldchallenge_rec", role, count);
};

// A record of the player.
struct SeasonRings : RecordOf<SeasonRings> {
  enum State : int32_t { Missed, Won, Running, NotYet };
  int32_t ring = 0, worn = 0;
  int32_t state = NotYet;
  std::string rank;  // the rank reached, as in "seasonring_prop_cfg"
  RECORD("SeasonRankRec", ring, worn, state, rank);
};

// A record of the scene: the items picked up in the hall of souls.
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

// Calls guardians in the hall of souls, for gold.
struct CallGuardians {
  int32_t help = 0;  // a GuardianHelp
  COMMAND(CLIENT_CUSTOMMSG_BLUSTER_COUNTER, help);
};
struct CallLordAlways {  // calls the lord automatically each time it is possible
  bool isOn = false;
  COMMAND(CLIENT_CUSTOMMSG_BLUSTER_AUTO_BOSS, isOn);
};
