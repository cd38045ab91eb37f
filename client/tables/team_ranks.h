#pragma once  // To know the rank in team battles for a score: MoBaDanCfgLoader::GetSelfDan
#include "core/config/loader_of.h"

// A step of a rank, from the lowest.
struct MoBaDanCfg {
  FIELD(int, Dan);         // the rank
  FIELD(int, Line);        // the step
  FIELD(int, NeedScore);   // the points from the step before to this one
  FIELD(int, TotalScore);  // the highest score that still belongs to the step
};
class MoBaDanCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<MoBaDanCfg>("moba_dan_cfg", {this, &MoBaDanCfgLoader::ReadRow}); }
  TableKey Keys() const override { return {"Dan", true}; }
  Row<MoBaDanCfg> GetSelfDan(int score) const;  // above all steps: the last one; none if the table is empty

 private:
  void ReadRow(MoBaDanCfg& row) { rows_.Add({row.Dan, row.Line}, row); }
  TableOf<std::pair<int, int>, MoBaDanCfg> rows_;
};
std::string TeamRankText(int rank, int step);
