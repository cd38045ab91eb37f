#pragma once  // To know the rank in team battles that a score stands for: MoBaDanCfgLoader::GetSelfDan
#include "core/config/loader_of.h"

// A step of a rank, from below.
struct MoBaDanCfg {
  FIELD(int, Dan);         // the rank
  FIELD(int, Line);        // its step
  FIELD(int, NeedScore);   // that it takes from the step before
  FIELD(int, TotalScore);  // the highest one that still belongs to it
};
class MoBaDanCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<MoBaDanCfg>("moba_dan_cfg", {this, &MoBaDanCfgLoader::ReadRow}); }
  TableKey Keys() const override { return {"Dan", true}; }
  Row<MoBaDanCfg> GetSelfDan(int score) const;  // above all of them the last one; none only without rows

 private:
  void ReadRow(MoBaDanCfg& row) { rows_.Add({row.Dan, row.Line}, row); }
  TableOf<std::pair<int, int>, MoBaDanCfg> rows_;
};
std::string TeamRankText(int rank, int step);
