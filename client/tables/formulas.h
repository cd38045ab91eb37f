#pragma once
#include <array>
#include <deque>
#include <map>

#include "core/config/loader_of.h"

// What a level of something costs and gives. A row holds for all levels above the row before it.
struct FormulaCfg {
  FIELD(int, ID);
  FIELD(int, Level);                        // up to this one
  FIELD(int, UpCapitalType);                // the currency
  FIELD(std::string, UpgradeCapitalValue);  // a formula with "Level"
  FIELD(std::string, UpgradeValue0);        // packed properties, see features/progression/property_texts.h
  FIELD(std::string, UpgradeValue1);
  FIELD(std::string, UpgradeValue2);
  FIELD(std::string, UpgradeValue3);
  FIELD(std::string, UpgradeValue4);
  FIELD(std::string, UpgradeValue5);
  std::array<const std::string*, 6> UpgradeValues() const {
    return {&UpgradeValue0, &UpgradeValue1, &UpgradeValue2, &UpgradeValue3, &UpgradeValue4, &UpgradeValue5};
  }
};

class FormulaCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<FormulaCfg>("formula_cfg", {this, &FormulaCfgLoader::ReadRow}); }
  Row<FormulaCfg> GetConfig(int id, int level) const;  // none above the last row

 private:
  void ReadRow(FormulaCfg& row) { rows_[row.ID].push_back(row); }
  std::map<int, std::deque<FormulaCfg>> rows_;  // in the order of the table
};
