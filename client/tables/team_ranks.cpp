/*
 * Finds the step for a score, relying on entries in ascending order: with totals 100 and 200, 101
 * gives the second.
 */
#include "tables/team_ranks.h"

#include "core/texts/language.h"

REGISTER(MoBaDanCfgLoader);

Row<MoBaDanCfg> MoBaDanCfgLoader::GetSelfDan(int score) const {
  for (auto& [step, row] : rows_.Entries())
    if (row.TotalScore >= score) return &row;
  return rows_.Last();
}
std::string TeamRankText(int rank, int step) {
  return GameItemUtil::GetLanguage(Format("moba_Dan_{0}_{1}", {rank, step}));
}
