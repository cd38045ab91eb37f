#pragma once  // What the evenings of the league and its fights know of each other
#include "records/sides.h"
#include "sandbox/answers/guild/guilds.h"
#include "tables/rules.h"

namespace sandbox {

// A match as it stands, also while nobody is there: the next who come go on with it, and its end decides it like that.
struct LeagueSide {
  FIELD(int, resources);
  FIELD(int, kills);
  FIELD(int, deaths);
  FIELD(int, flags);
};
struct LeagueScore {
  FIELD(LeagueSide, red);
  FIELD(LeagueSide, blue);
  FIELD(std::vector<int>, holders);  // of the places
  FIELD(int64_t, start);
  LeagueSide& Of(int camp) { return camp == BlueSide ? blue : red; }
};
std::strong_ordering Compare(const LeagueScore& score);  // red with blue

struct LeagueMatch {
  struct Guild {
    int64_t guild;
    std::string name;
  };  // below 0: of another valley
  static constexpr int Open = 2;
  Guild a, b;  // red and blue
  int64_t key = 0;
  int result = Open;  // 0: red has won, 1: blue
};

// The evening.
Ref<RuleCfg> LeagueRule();
std::optional<LeagueMatch> LeagueMatchOf(Player& p);  // tonight's, of his guild
int LeaguePlaceOf(World& world, int64_t guild);       // tonight's, from 0 on
LeagueScore& ScoreOf(World& world, const LeagueMatch& match);
void ForgetScore(World& world, const LeagueMatch& match);
void Decide(World& world, const LeagueMatch& match, int result);

// The fights.
void FinishLeagueFights(World& world, int round);

}  // namespace sandbox
