#pragma once  // To know the points in a contest: SyzfRank, XianmoRank
// To use the waiting room of a contest: SeeWaitingPlayers
#include "net/wire/said.h"
#include "records/rows.h"

// Records of the scene, the best player first.
struct SyzfRank : RecordOf<SyzfRank> {  // every player for themselves
  std::string name;
  int32_t unused = 0, score = 0;
  RECORD("syzf_rank", name, unused, score);
};
struct XianmoRank : RecordOf<XianmoRank> {  // two camps
  std::string name;
  int32_t kills = 0, deaths = 0, score = 0, unused1 = 0;
  int32_t mostInARow = 0, fightPower = 0, unused2 = 0;
  int32_t camp = 0;
  RECORD("xianmo_rank", name, kills, deaths, score, unused1, mostInARow, fightPower, unused2, camp);
};

struct SeeWaitingPlayers {
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQUIRE_BATTLE_PERSON, event);
};
struct WaitingPlayers {
  int32_t event = 0, count = 0;
  MESSAGE(SERVER_CUSTOMMSG_BATTLE_PERSON_COUNT, event, count);
};
struct BestFive {  // the best players of a field
  struct Entry {
    static constexpr size_t Least = 1;
    int32_t place = 0;
    std::string name;
    int32_t score = 0;
    WIRE(place, name, score);
  };
  std::vector<Entry> best;
  MESSAGE(SERVER_CUSTOMMSG_SEND_TOP_FIVE_SCORE, best);
};
struct ClaimShorePrize {
  COMMAND(CLIENT_CUSTOMMSG_FAIRY_AUTO_AWARD);
};  // claims all rewards that the player's points have reached
struct ContestEndsEarly {  // the contest ends for this player only
  int64_t leaves = 0;  // when the player must leave
  std::string prizes;
  MESSAGE(SERVER_CUSTOM_ADVANCE_ACCOUNT, leaves, prizes);
};
