#pragma once  // To know the rules of guilds: GuildCfgLoader
// To know guild levels and guild skills: GuildLevelCfgLoader, GuildPropCfgLoader
#include "core/config/loader_of.h"

struct guild_config {
  FIELD(int, ID);  // only row 1 is used
  NAMES(int, NeedLevel, "level");  // the level and price to found a guild: "3,5000"
  NAMES(std::string, NeedCapital, "currency,count");
  // The price of a new notice after ChangeFreeCount free ones: "1,20".
  NAMES(std::string, ChangeAnnounce, "currency,count");
  FIELD(int, ChangeFreeCount);
  FIELD(int, GetOfflineTime);
};
class GuildCfgLoader : public LoaderOf<guild_config, "guild_config"> {
 public:
  Row<guild_config> GetValue(int id) const { return GetConfig(id); }
};

struct GuildLevelCfg {
  FIELD(int, Level);
  FIELD(int, Buildup);  // the funds needed for the next level
  FIELD(int, MaxMember);
  FIELD(int, MaxEliteMember);
};
class GuildLevelCfgLoader : public LoaderOf<GuildLevelCfg, "guild_level_config", &GuildLevelCfg::Level> {
 public:
  Row<GuildLevelCfg> GetValue(int level) const { return GetConfig(level); }
};

// A guild skill. It increases one property by a share of PropBase.
struct GuildPropCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  NAMES(std::string, Photo, "picture");
  FIELD(int, Level);
  FIELD(int, MaxLevel);
  FIELD(std::string, UpgradeExp);  // a formula with "Level": the price of the next level in guild coins
  NAMES(int, NeedOpenLevel, "level");  // of the player
  NAMES(int, AddProp, "trait");  // the property's number
  FIELD(float, AddPercent);  // tenths of a percent for each level
  FIELD(std::string, PropBase);  // a formula with the player's "Level": the value of 100 %
  int CostAt(int level) const;
};
class GuildPropCfgLoader : public LoaderOf<GuildPropCfg, "guild_prop_config"> {
 public:
  Row<GuildPropCfg> GetValue(int id) const { return GetConfig(id); }
};

struct RewardItemInfo {
  FIELD(int, RewardLevel);  // the average level of the world from which these rewards count
  FIELD(std::vector<std::string>, ItemRewards);  // pieces of equipment; the winner gets one of them
};
// The guild's monster.
struct GuildBossCfg {
  FIELD(int, ID);
  NAMES(int, BOSSID, "npc");
  FIELD(int, ModelName);
  FIELD(int, JoinCntLimit);  // how often a week the guild can wake it
  FIELD(int, BossFightBag);
  FIELD(std::string, OpenTime);
  FIELD(int, NeedBOSSFood);  // the food it needs before it can be woken
  FIELD(int, BOSSFoodItem);
  NAMES(int, BOSSEventID, "event");
  SOURCE_FIELD(std::string, ItemRewardLevel);  // the RewardLevel of each list: "0,30"
  SOURCE_NAMES(std::string, ItemReward, "thing,;");  // a list for each level: "20000141,20000142;20000161"
  FIELD(std::vector<RewardItemInfo>, AwardItems);
  void Init();
  std::vector<int> AwardsAt(int worldLevel) const;  // empty below the first level
};
class GuildBossCfgLoader : public LoaderOf<GuildBossCfg, "guild_boss_config"> {
 public:
  Row<GuildBossCfg> GetValue(int id) const { return GetConfig(id); }
};
