#pragma once  // To know the rules of guilds, what their levels take and what they teach: GuildCfgLoader, GuildLevelCfgLoader, GuildPropCfgLoader
#include "core/config/loader_of.h"

struct guild_config {
  FIELD(int, ID);                      // 1 is the row that counts
  FIELD(int, NeedLevel);               // of whoever founds one, and what he pays: "3,5000"
  FIELD(std::string, NeedCapital);
  FIELD(std::string, ChangeAnnounce);  // what another notice costs, "1,20", after so many
  FIELD(int, ChangeFreeCount);
  FIELD(int, GetOfflineTime);
};
class GuildCfgLoader : public LoaderOf<guild_config, "guild_config"> {
 public:
  Row<guild_config> GetValue(int id) const { return GetConfig(id); }
};

struct GuildLevelCfg {
  FIELD(int, Level);
  FIELD(int, Buildup);         // funds that lead to the next one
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
  FIELD(std::string, Photo);
  FIELD(int, Level);
  FIELD(int, MaxLevel);
  FIELD(std::string, UpgradeExp);  // a formula with "Level": guild coins for the next level
  FIELD(int, NeedOpenLevel);       // of the player
  FIELD(int, AddProp);             // number of the property
  FIELD(float, AddPercent);        // a level adds so many tenths of a percent
  FIELD(std::string, PropBase);    // a formula with the player's "Level": what 100 % are
  int CostAt(int level) const;
};
class GuildPropCfgLoader : public LoaderOf<GuildPropCfg, "guild_prop_config"> {
 public:
  Row<GuildPropCfg> GetValue(int id) const { return GetConfig(id); }
};
