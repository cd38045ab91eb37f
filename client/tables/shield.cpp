#include "tables/shield.h"

#include "base/text.h"
#include "tables/formula_parser.h"

REGISTER(ShieldLevelCfgLoader);
REGISTER(ShieldRankCfgLoader);
REGISTER(ShieldSkillCfgLoader);

int ShieldLevelCfg::NeedAt(int level) const {
  return int(FormulaParserManager::CalcFormula({{"ShieldLevel", float(level)}}, Exp));
}
Row<ShieldLevelCfg> ShieldLevelCfgLoader::GetCfg(int level) const {
  for (auto& [at, row] : GetData()) if (at >= level) return &row;
  return nullptr;
}
int64_t ShieldRankCfgLoader::LoreMissing(int rank, int64_t lore) const {
  int64_t missing = -lore;
  for (; GetNextCfg(rank); ++rank) missing += GetCfg(rank)->Exp;
  return std::max<int64_t>(0, missing);
}
void ShieldRankCfg::Init() {
  for (std::string_view property : SplitList(Prop, ',')) props.push_back(ParseLong(property));
}
void ShieldSkillCfg::Init() {
  if (auto cost = SplitList(ActiveID, ','); cost.size() == 2) {
    ActiveItemID = ParseInt(cost[0]);
    ActiveItemNum = ParseInt(cost[1]);
  }
}
