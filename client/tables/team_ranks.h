#pragma once  // To know the rank in team battles that a score stands for: MoBaDanCfgLoader::GetSelfDan
#include "core/config/loader_of.h"

// A step of a rank, from below.
struct MoBaDanCfg {
  FIELD(int, Dan);         // the rank
  FIELD(int, Line);        // its step
  FIELD(int, NeedScore);   // that it takes from the step before
  FIELD(int, TotalScore);  // the highest one that still belongs to it
};
class MoBaDanCfgLoader : public LoaderOf<MoBaDanCfg, "moba_dan_cfg", &MoBaDanCfg::TotalScore> {
 public:
  Row<MoBaDanCfg> GetSelfDan(int score) const;  // above all of them the last one; none only without rows

 private:
  void ReadRow(MoBaDanCfg& row) override;
};
std::string TeamRankText(int rank, int step);
