#pragma once
#include "core/config/loader_of.h"

// Bonuses for all worn pieces together: suits, and the sum of stars and levels. Also the random properties of new
// pieces.

struct EquipSuit {  // a bonus for wearing at least SuitCount pieces of a suit
  FIELD(int, ID);
  FIELD(int, Level);                   // 1 epic, 2 legend
  FIELD(int, SuitCount);
  NAMES(int64_t, SuitProp1, "bonus");  // packed properties
  NAMES(int64_t, SuitProp2, "bonus");
  NAMES(int64_t, SuitProp3, "bonus");
  NAMES(int64_t, SuitProp4, "bonus");
  FIELD(int, SuitPropCount);           // how many of them tips show
  std::vector<int64_t> Props() const;  // without empty ones
};
class EquipSuitCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<EquipSuit>("equip_suit", {this, &EquipSuitCfgLoader::ReadRow}); }
  using Rows = std::vector<EquipSuit>;
  Row<Rows> GetConfig(int suit, int level) const { return rows_.Find({suit, level}); }
  Row<EquipSuit> GetConfig(int suit, int level, int pieces) const;  // the best bonus for that number of pieces

 private:
  void ReadRow(EquipSuit& row) { rows_[{row.ID, row.Level}].push_back(row); }
  TableOf<std::pair<int, int>, Rows> rows_;
};

struct Forging {  // the price of a suit's level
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

struct RandomCfg {  // a random property of new pieces
  FIELD(int, RandomID);
  FIELD(int, RandomColor);  // 2 blue, 3 violet, 4 orange, 5 red
  NAMES(int64_t, RandomPorp0, "bonus");
};
class RandomCfgLoader : public GroupsOf<RandomCfg, "random_cfg", &RandomCfg::RandomID> {
 public:
  std::vector<RandomCfg> GetConfig(int id, int color) const;
  std::vector<RandomCfg> GetRecRandomCfgList(int id, int highestColor) const;  // lasting
};

// Bonuses for a sum over all worn pieces, in ascending order. Finds the last one reached, and the next.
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
