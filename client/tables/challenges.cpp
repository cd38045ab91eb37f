/*
 * Picks rows and prices for challenges, duels, season rings and guardians. An unknown profession
 * or rank gives an empty result, but a count past the end gives the last row.
 */
#include "tables/challenges.h"

#include <algorithm>

#include "core/config/system_cfg.h"
#include "tables/number_lists.h"

REGISTER(InspireWorldChallengeCfgLoader);
REGISTER(FightRecCfgLoader);
REGISTER(SeasonRingPropCfgLoader);

Row<InspireWorldChallengeCfg> InspireWorldChallengeCfgLoader::GetValue(int count) const {
  // Needs ascending indices: with 1, 2 and 3, a count of 1 gives row 2.
  for (auto& [index, row] : GetData())
    if (index > count) return &row;
  return rows_.Last();
}

std::vector<int> FightRecCfg::EquipFor(int profession) const {
  const std::vector<std::string>* pieces[] = {&proposalEquip1, &proposalEquip2, &proposalEquip3};
  return profession >= 1 && profession <= 3 ? ParseInts(*pieces[profession - 1]) : std::vector<int>();
}

Row<SeasonRingPropCfg> SeasonRingPropCfgLoader::GetConfig(int ring, std::string_view rank) const {
  if (auto ranks = GetConfig(ring))
    for (const SeasonRingPropCfg& row : *ranks)
      if (row.Rank == rank) return &row;
  return nullptr;
}

int PriceOf(GuardianHelp help) {
  // In the order of GuardianHelp, whose value is the index.
  constexpr const char* prices[] = {"paoxiaoclone_one", "paoxiaoclone_all", "paoxiaoclone_superall"};
  return ParseInt(SystemValue("paoxiaoclone", prices[int(help)]));
}
