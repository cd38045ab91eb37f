#pragma once
#include "core/config/loader_of.h"

// What worn pieces give together: suits, and the stars and levels of all of them. And what a new piece may have by
// luck.

struct EquipSuit {  // a bonus, from so many worn pieces of the suit on
  FIELD(int, ID);
  FIELD(int, Level);                   // 1 epic, 2 legend
  FIELD(int, SuitCount);
  NAMES(int64_t, SuitProp1, "bonus");  // packed properties
  NAMES(int64_t, SuitProp2, "bonus");
  NAMES(int64_t, SuitProp3, "bonus");
  NAMES(int64_t, SuitProp4, "bonus");
  FIELD(int, SuitPropCount);           // how many of them tips tell
  std::vector<int64_t> Props() const;  // those that there are
};
class EquipSuitCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<EquipSuit>("equip_suit", {this, &EquipSuitCfgLoader::ReadRow}); }
  using Rows = std::vector<EquipSuit>;
  Row<Rows> GetConfig(int suit, int level) const { return rows_.Find({suit, level}); }
  Row<EquipSuit> GetConfig(int suit, int level, int pieces) const;  // the best one that so many have reached

 private:
  void ReadRow(EquipSuit& row) { rows_[{row.ID, row.Level}].push_back(row); }
  TableOf<std::pair<int, int>, Rows> rows_;
};

struct Forging {  // what a suit level costs
  FIELD(int, ID);
  FIELD(int, Level);
  NAMES(int, ConsumeID, "common_consume");
};
class ForgingCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<Forging>("forging_cfg", {this, &ForgingCfgLoader::ReadRow}); }
  Row<Forging> GetConfig(int forging, int level) const { return rows_.Find({forging, level}); }
  const auto& GetData() const { return rows_.Entries(); }

 private:
  void ReadRow(Forging& row) { rows_.Set({row.ID, row.Level}, row); }
  TableOf<std::pair<int, int>, Forging> rows_;
};

struct RandomCfg {  // a property that a new piece may have
  FIELD(int, RandomID);
  FIELD(int, RandomColor);  // 2 blue, 3 violet, 4 orange, 5 red
  NAMES(int64_t, RandomPorp0, "bonus");
};
class RandomCfgLoader : public GroupsOf<RandomCfg, "random_cfg", &RandomCfg::RandomID> {
 public:
  std::vector<RandomCfg> GetConfig(int id, int color) const;
  std::vector<RandomCfg> GetRecRandomCfgList(int id, int highestColor) const;  // lasting
};

// Bonuses for a sum over all that is worn, in ascending order: the last one reached, and the next.
template <class T, TableName name, auto threshold>
class TotalsOf : public LoaderOf<T, name, threshold> {
 public:
  Row<T> GetConfigByNowLevel(int total) const {
    Row<T> reached;
    for (auto& [from, row] : this->GetData()) {
      if (from > total) break;
      reached = &row;
    }
    return reached;
  }
  Row<T> GetNextConfigByNowLevel(int total) const {
    for (auto& [from, row] : this->GetData())
      if (from > total) return &row;
    return nullptr;
  }
};
struct TotalStarCfg {
  NAMES(std::vector<int64_t>, PropList, "bonus;");
  FIELD(int, TotalStar);
};
using TotalStarCfgLoader = TotalsOf<TotalStarCfg, "total_star_cfg", &TotalStarCfg::TotalStar>;
struct TotalUpgradeCfg {
  NAMES(std::vector<int64_t>, PropList, "bonus;");
  FIELD(int, TotalUpgrade);
};
using TotalUpgradeCfgLoader = TotalsOf<TotalUpgradeCfg, "total_upgrade_cfg", &TotalUpgradeCfg::TotalUpgrade>;
