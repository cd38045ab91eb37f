/*
 * Computes the price of guild skills and the rewards of the guild's monster. Init joins two
 * parallel text columns into tiers, each a world level with its list of equipment, and AwardsAt
 * picks one tier from them.
 */
#include "tables/guild.h"

#include "base/log.h"
#include "base/text.h"
#include "tables/formula_parser.h"
#include "tables/number_lists.h"

REGISTER(GuildCfgLoader);
REGISTER(GuildLevelCfgLoader);
REGISTER(GuildPropCfgLoader);
REGISTER(GuildBossCfgLoader);

int GuildPropCfg::CostAt(int level) const {
  return int(FormulaParserManager::CalcFormula({{"Level", float(level)}}, UpgradeExp));
}

void GuildBossCfg::Init() {
  const auto levels = SplitList(ItemRewardLevel, ','), lists = SplitList(ItemReward, ';');
  // The columns pair up by position. If their counts differ, AwardItems stays empty and AwardsAt
  // returns nothing.
  if (levels.size() != lists.size())
    return LogError(Format("guild_boss_config.xml load fail! {0} has {1} levels and {2} lists",
        {ID, int(levels.size()), int(lists.size())}));
  for (size_t i = 0; i < levels.size(); ++i) {
    RewardItemInfo& tier = AwardItems.emplace_back();
    tier.RewardLevel = ParseInt(levels[i]);
    for (std::string_view thing : SplitList(lists[i], ',')) tier.ItemRewards.emplace_back(thing);
  }
}
std::vector<int> GuildBossCfg::AwardsAt(int worldLevel) const {
  std::vector<int> pieces;
  // A later tier replaces an earlier one, so levels must rise. With "0,30", level 29 gets the
  // first list and level 30 the second.
  for (const RewardItemInfo& tier : AwardItems)
    if (tier.RewardLevel <= worldLevel) pieces = ParseInts(tier.ItemRewards);
  return pieces;
}
