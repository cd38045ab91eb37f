/*
 * Answers lookups in the tables of the team battle and settles what a missing row means: a
 * fallback row, a marker number, an empty text or an empty list. Two of the prize tables also
 * check or index their rows before the base class stores them.
 */
#include "tables/team_battle.h"

#include "tables/formula_parser.h"

REGISTER(MoBaKillTipCfgLoader);
REGISTER(MoBaTipCfgLoader);
REGISTER(MoBaMapCfgLoader);
REGISTER(MoBaMeritLoader);
REGISTER(MoBaPublicLoader);
REGISTER(MobaMonthPrizeCfgLoader);
REGISTER(MobaPrizeCfgLoader);
REGISTER(MobaTaskCfgLoader);

Row<MoBaTipCfg> MoBaTipCfgLoader::GetValue(int kills) const {
  constexpr int longest = 7;
  auto row = GetConfig(kills);
  return row ? row : GetConfig(longest);
}
int MoBaMeritLoader::GetMeritValue(int level) const {
  if (auto row = GetConfig(level)) return row->NeedMerit;
  // A missing level at or above the number of rows is past the end and gives -1; a lower one gives
  // 0.
  return level >= int(GetData().size()) ? -1 : 0;
}

std::string MoBaPublicLoader::GetCfgValue(const std::string& key) const {
  auto row = GetConfig(key);
  return row ? row->Value : "";
}
double MoBaPublicLoader::Bonus(const std::string& formula, int merit) const {
  const std::string text = GetCfgValue(formula);
  return text.empty() ? 0 : FormulaParserManager::CalcFormula({{"BuffLevel", float(merit)}}, text);
}

std::vector<MobaMonthPrizeCfg> MobaMonthPrizeCfgLoader::GetCurMonthPrizeCfgList(int month) const {
  auto rows = GetConfig(month);
  if (!rows) return {};
  std::vector<MobaMonthPrizeCfg> list(rows->begin(), rows->end());
  // Only Dan is swapped between the pairs, so ranks go down while steps go up: (3,1), (3,2),
  // (2,1).
  std::ranges::stable_sort(list, [](auto& a, auto& b) { return std::pair(b.Dan, a.Line) < std::pair(a.Dan, b.Line); });
  return list;
}
std::optional<MobaMonthPrizeCfg> MobaMonthPrizeCfgLoader::GetMonthPrize(int month, int rank, int step) const {
  for (const MobaMonthPrizeCfg& row : GetCurMonthPrizeCfgList(month))
    if (row.Dan == rank && row.Line == step) return row;
  return {};
}

void MobaMonthPrizeCfgLoader::ReadRow(MobaMonthPrizeCfg& row) {
  // Has to come before the base stores the row, or the row would find itself.
  if (GetMonthPrize(row.ID, row.Dan, row.Line)) throw DuplicateKey();
  GroupsOf::ReadRow(row);
}

void MobaPrizeCfgLoader::ReadRow(MobaPrizeCfg& row) {
  // try_emplace keeps the first list for a rank and step; later rows don't replace it.
  prizes_.try_emplace({row.Condition1, row.Condition2}, row.DropList);
  LoaderOf::ReadRow(row);
}
std::vector<DropItem> MobaPrizeCfgLoader::GetDropList(int rank, int step) const {
  const auto found = prizes_.find({rank, step});
  return found == prizes_.end() ? std::vector<DropItem>() : found->second;
}
