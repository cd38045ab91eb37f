#pragma once  // For the files in this folder: the evening of the league, and its fights.
#include "records/sides.h"
#include "sandbox/answers/guild/guilds.h"
#include "tables/rules.h"

namespace sandbox {

// The state of a match. It stays while nobody is there: the next players go on with it, and at its end it decides the
// match.
struct LeagueSide {
  FIELD(int, resources);
  FIELD(int, kills);
  FIELD(int, deaths);
  FIELD(int, flags);
};
struct LeagueScore {
  FIELD(LeagueSide, red);
  FIELD(LeagueSide, blue);
  FIELD(std::vector<int>, holders);  // the camp that holds each place
  FIELD(int64_t, start);
  LeagueSide& Of(int camp) { return camp == BlueSide ? blue : red; }
};
std::strong_ordering Compare(const LeagueScore& score);  // compares red with blue

struct LeagueMatch {
  struct Guild {
    int64_t guild;
    std::string name;
  };  // below 0: a guild of the server
  static constexpr int Open = 2;
  Guild a, b;  // a: red, b: blue
  int64_t key = 0;
  int result = Open;  // 0: red has won, 1: blue
};

// ---- league.cpp
Ref<RuleCfg> LeagueRule();
std::optional<LeagueMatch> LeagueMatchOf(Player& p);  // tonight's match of the player's guild
int LeaguePlaceOf(World& world, int64_t guild);       // tonight's rank, from 0 on
LeagueScore& ScoreOf(World& world, const LeagueMatch& match);
void ForgetScore(World& world, const LeagueMatch& match);
void Decide(World& world, const LeagueMatch& match, int result);

// ---- league_fight.cpp
void FinishLeagueFights(World& world, int round);

}  // namespace sandbox
