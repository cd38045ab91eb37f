#pragma once  // To know the settings of the guild league: GuildLeagueCfgLoader
// To know the rewards of the guild league: GuildLeaguePrizeCfgLoader, LeaguePriceCfgLoader
#include "core/config/loader_of.h"
#include "tables/items.h"

struct Guild_league_config {
  FIELD(std::string, Key);
  NAMES(std::string, Value, "any");
};
class GuildLeagueCfgLoader : public LoaderOf<Guild_league_config, "guild_league", &Guild_league_config::Key> {
 public:
  Row<Guild_league_config> GetValue(const std::string& key) const { return GetConfig(key); }
  static std::string Setting(const std::string& key);  // "" if there is no such setting
  static int Event();  // the event whose two times in the week are the rounds
};

// Rewards by the guild's group, by victory or defeat, and by the player's rank in the fight. Rank 100 is for places
// from 4.
struct GuildLeaguePrizeCfg {
  FIELD(int, ID);
  FIELD(int, Condition1);
  FIELD(int, Condition2);
  FIELD(int, Condition3);
  NAMES(std::string, Prize, "prize,count,any");  // "20281004,50"
  FIELD(std::string, PrizeKey);
  std::vector<int> PrizeArray;  // Prize as numbers
};
class GuildLeaguePrizeCfgLoader : public GroupsOf<GuildLeaguePrizeCfg, "league_prize"> {
 public:
  Row<GuildLeaguePrizeCfg> GetValue(int group, int won, int rank) const;

 private:
  void ReadRow(GuildLeaguePrizeCfg& row) override;
};

// The rewards for several wins in a row, and for the guild that ends the streak.
struct LeaguePriceCfg {
  FIELD(int, ID);  // from 1, without gaps
  FIELD(int, WinNum);
  SOURCE_NAMES(std::string, Prize, "prize,count;");  // "20281004,50;20210001,5"
  SOURCE_NAMES(std::string, KillerPrize, "prize,count;");
  FIELD(std::vector<CompoundItem>, priceItems);
  FIELD(std::vector<CompoundItem>, killerPriceItems);
  void Init();
};
class LeaguePriceCfgLoader : public LoaderOf<LeaguePriceCfg, "best_league_prize"> {
 public:
  Row<LeaguePriceCfg> OfStreak(int wins) const;  // none below the first row
};
