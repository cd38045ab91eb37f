#pragma once  // For the files in this folder: the evening of the league, and its fights.
#include "records/sides.h"
#include "sandbox/answers/guild/guilds.h"
#include "tables/rules.h"

namespace sandbox {

// The score of a match. It is kept while nobody is there, so that other players can continue the match. In the end, it
// decides who wins.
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
  };  // `guild` is below 0 if the server plays the guild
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
