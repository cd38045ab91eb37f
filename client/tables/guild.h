#pragma once  // To know the rules of guilds, what their levels take and what they teach: GuildCfgLoader, GuildLevelCfgLoader, GuildPropCfgLoader
#include "core/config/loader_of.h"

struct guild_config {
  FIELD(int, ID);  // 1 is the row that counts
  NAMES(int, NeedLevel, "level");  // of whoever founds one, and what he pays: "3,5000"
  NAMES(std::string, NeedCapital, "currency,count");
  NAMES(std::string, ChangeAnnounce, "currency,count");  // what another notice costs, "1,20", after so many
  FIELD(int, ChangeFreeCount);
  FIELD(int, GetOfflineTime);
};
class GuildCfgLoader : public LoaderOf<guild_config, "guild_config"> {
 public:
  Row<guild_config> GetValue(int id) const { return GetConfig(id); }
};

struct GuildLevelCfg {
  FIELD(int, Level);
  FIELD(int, Buildup);  // funds that lead to the next one
  FIELD(int, MaxMember);
  FIELD(int, MaxEliteMember);
};
class GuildLevelCfgLoader : public LoaderOf<GuildLevelCfg, "guild_level_config", &GuildLevelCfg::Level> {
 public:
  Row<GuildLevelCfg> GetValue(int level) const { return GetConfig(level); }
};

// A skill of the guild: so much more of one property, by a share of its base.
struct GuildPropCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  NAMES(std::string, Photo, "picture");
  FIELD(int, Level);
  FIELD(int, MaxLevel);
  FIELD(std::string, UpgradeExp);  // a formula with "Level": guild coins for the next level
  NAMES(int, NeedOpenLevel, "level");  // of the player
  NAMES(int, AddProp, "trait");  // number of the property
  FIELD(float, AddPercent);  // a level adds so many tenths of a percent
  FIELD(std::string, PropBase);  // a formula with the player's "Level": what 100 % are
  int CostAt(int level) const;
};
class GuildPropCfgLoader : public LoaderOf<GuildPropCfg, "guild_prop_config"> {
 public:
  Row<GuildPropCfg> GetValue(int id) const { return GetConfig(id); }
};

struct RewardItemInfo {
  FIELD(int, RewardLevel);  // from this average level of the world on
  FIELD(std::vector<std::string>, ItemRewards);  // pieces of equipment; the winner gets one of them
};
// The beast of the guild.
struct GuildBossCfg {
  FIELD(int, ID);
  NAMES(int, BOSSID, "npc");
  FIELD(int, ModelName);
  FIELD(int, JoinCntLimit);  // how often a week it can be woken
  FIELD(int, BossFightBag);
  FIELD(std::string, OpenTime);
  FIELD(int, NeedBOSSFood);  // what it must have eaten before
  FIELD(int, BOSSFoodItem);
  NAMES(int, BOSSEventID, "event");
  SOURCE_FIELD(std::string, ItemRewardLevel);  // "0,30"
  SOURCE_NAMES(std::string, ItemReward, "thing,;");  // "20000141,20000142;20000161": a list for each
  FIELD(std::vector<RewardItemInfo>, AwardItems);
  void Init();
  std::vector<int> AwardsAt(int worldLevel) const;  // none below the first
};
class GuildBossCfgLoader : public LoaderOf<GuildBossCfg, "guild_boss_config"> {
 public:
  Row<GuildBossCfg> GetValue(int id) const { return GetConfig(id); }
};
