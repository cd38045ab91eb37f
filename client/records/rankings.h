#pragma once  // To know the rankings, and how the server sends their places: RankingInfo, RankedPlayer
#include <string>
#include <vector>

#include "net/wire/said.h"

struct AskEmptyRankings {
  COMMAND(CLIENT_CUSTOMMSG_GET_NO_RANK_TOP);
};
struct EmptyRankings {  // rankings without any player
  std::vector<std::string> records;
  MESSAGE(SERVER_CUSTOMMSG_SEND_NO_RANK_TOP, records);
};

// AllLadders includes the players of all servers.
enum class Ranking { Power, Level, Skills, Arena, Allies, Pets, Mounts, RuneTower, TeamBattle, Ladder, AllLadders };

// A player in a ranking, with the data to show the figure.
struct RankedPlayer {
  int place = 0;
  std::string name, guild;
  int power = 0, sex = 0, body = 0, head = 0, weapon = 0, wing = 0, grade = 0, style = 0;
  int value = 0, kind = 0;  // the value that the ranking sorts by; for mounts the level, and `kind` is the mount
};

// The client asks with the first and last index that it wants. The answer has the player's own place, the first index,
// the one after the last, a block of values for each player, and the player's own place again. Place 0: the player
// isn't in the ranking. If both indexes are the same, nobody is in it.
struct RankingInfo {
  static constexpr int Head = 3;

  CLIENT_CUSTOM_MESSAGE_ENUM asks;
  SERVER_CUSTOM_MESSAGE_ENUM answer;
  const char* record;        // its name in EmptyRankings
  const char *name, *value;  // keys: the names of the ranking and of its value

  // Positions of the values in a block. The place is always at 0, the name at 2.
  struct {
    int width, guild, power, sex, weapon, wing, grade, body, head, style, value, kind = -1;
  } block;

  static const RankingInfo& Of(Ranking ranking);

  RankedPlayer Read(const auto& args, int at) const {
    RankedPlayer player;
    ForEach(player, [&]<class Field>(int offset, Field& field) {
      if constexpr (std::is_same_v<Field, std::string>) field = args.GetString(at + offset);
      else field = args.GetInt(at + offset);
    });
    player.sex = player.sex > 0;
    return player;
  }
  void Write(RankedPlayer player, std::vector<Variant>& values) const {
    const size_t at = values.size();
    values.resize(at + size_t(block.width), 0);
    ForEach(player, [&](int offset, auto& field) { values[at + size_t(offset)] = field; });
  }

 private:
  void ForEach(RankedPlayer& p, const auto& step) const {
    step(0, p.place), step(2, p.name), step(block.guild, p.guild), step(block.power, p.power), step(block.sex, p.sex),
        step(block.weapon, p.weapon);
    step(block.wing, p.wing), step(block.grade, p.grade), step(block.body, p.body), step(block.head, p.head),
        step(block.style, p.style), step(block.value, p.value);
    if (block.kind >= 0) step(block.kind, p.kind);
  }
};
