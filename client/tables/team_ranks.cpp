#include "tables/team_ranks.h"

#include "core/texts/language.h"

REGISTER(MoBaDanCfgLoader);

void MoBaDanCfgLoader::ReadRow(MoBaDanCfg& row) {
  for (auto& [score, other] : GetData())
    if (other.Dan == row.Dan && other.Line == row.Line) throw DuplicateKey();
  LoaderOf::ReadRow(row);
}

Row<MoBaDanCfg> MoBaDanCfgLoader::GetSelfDan(int score) const {
  for (auto& [top, step] : GetData())
    if (top >= score) return &step;
  return rows_.Last();
}
std::string TeamRankText(int rank, int step) {
  return GameItemUtil::GetLanguage(Format("moba_Dan_{0}_{1}", {rank, step}));
}
