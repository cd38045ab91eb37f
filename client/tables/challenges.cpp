#include "tables/challenges.h"

#include <algorithm>

#include "core/config/system_cfg.h"

REGISTER(InspireWorldChallengeCfgLoader);
REGISTER(FightRecCfgLoader);
REGISTER(SeasonRingPropCfgLoader);

Row<InspireWorldChallengeCfg> InspireWorldChallengeCfgLoader::GetValue(int count) const {
  for (auto& [index, row] : GetData()) if (index > count) return &row;
  return rows_.Last();
}

const std::vector<int>& FightRecCfg::EquipFor(int profession) const {
  static const std::vector<int> nothing;
  switch (profession) {
    case 1: return proposalEquip1;
    case 2: return proposalEquip2;
    case 3: return proposalEquip3;
    case 4: return proposalEquip4;
    default: return nothing;
  }
}

Row<SeasonRingPropCfg> SeasonRingPropCfgLoader::GetConfig(int ring, std::string_view rank) const {
  if (auto ranks = GetConfig(ring)) for (const SeasonRingPropCfg& row : *ranks) if (row.Rank == rank) return &row;
  return nullptr;
}

int PriceOf(GuardianHelp help, int missing) {
  constexpr const char* prices[] = {"paoxiaoclone_one", "paoxiaoclone_all", "paoxiaoclone_superall"};
  const auto whole = [&](GuardianHelp each) { return ParseInt(SystemValue("paoxiaoclone", prices[int(each)])); };
  if (help == GuardianHelp::One) return whole(help);
  const int all = std::min(whole(GuardianHelp::All), whole(GuardianHelp::One) * missing);
  return whole(help) - whole(GuardianHelp::All) + all;
}
