#pragma once  // To use the arena: SeeRivals
#include "net/wire/said.h"

struct SeeRivals {
  COMMAND(CLIENT_CUSTOMMSG_ARENA_FIGHT_LIST);
};
struct ArenaRivals {  // the opponents that the player may challenge
  struct Rival {
    static constexpr size_t Least = 1;
    int32_t place = 0, mayFight = 1;
    int32_t isComputer = 0;  // controlled by the server instead of a player
    std::string name;
    int32_t fightPower = 0, sex = 0, level = 0, grade = 0, vipLevel = 0;
    int32_t body = 0, weapon = 0, wing = 0, head = 0, style = 0;
    WIRE(place, mayFight, isComputer, name, fightPower, sex, level, grade, vipLevel, body, weapon, wing, head, style);
  };
  std::vector<Rival> rivals;
  MESSAGE(SERVER_CUSTOMMSG_ARENA_FIGHTER_LIST, rivals);
};
struct ArenaAward {  // the reward of the day
  struct Prize {
    std::string thing, count;
    WIRE(thing, count);
  };
  int32_t place = 0;  // the player's own place
  std::string time;   // when the reward comes
  std::vector<Prize> prizes;
  MESSAGE(SERVER_CUSTOMMSG_SELF_ARENA_RANK_AWARD, place, time, prizes);
};

struct SeeArenaPlaces {
  COMMAND(CLIENT_CUSTOMMSG_REQUEST_ARENA_RANK_DATA);
};
struct ArenaPlaceList {
  struct Entry {
    static constexpr size_t Least = 1;
    int32_t place = 0;
    std::string name;
    WIRE(place, name);
  };
  int32_t day = 0;  // counted since the server opened
  int32_t own = 0;
  int32_t target = 0;  // the next place with a better reward
  std::vector<Entry> best;
  MESSAGE(SERVER_CUSTOMMSG_ARENA_RANK_DATA, day, own, target, best);
};

struct ArenaResult {
  int32_t gained = 0;  // places gained
  int32_t hasWon = 0;
  int32_t place = 0;
  std::string prizes;
  MESSAGE(SERVER_CUSTOMMSG_FIGHT_RES, gained, hasWon, place, prizes);
};
