#pragma once
#include <array>

#include "core/config/loader_of.h"

// The costs and bonuses of levels. Each row is for the levels after the row before it, up to its own `Level`.
struct FormulaCfg {
  FIELD(int, ID);
  FIELD(int, Level);                           // the last level of the row
  NAMES(int, UpCapitalType, "currency");
  FIELD(std::string, UpgradeCapitalValue);     // a formula with "Level"
  NAMES(std::string, UpgradeValue0, "bonus");  // packed properties, see tables/property_texts.h
  NAMES(std::string, UpgradeValue1, "bonus");
  NAMES(std::string, UpgradeValue2, "bonus");
  NAMES(std::string, UpgradeValue3, "bonus");
  NAMES(std::string, UpgradeValue4, "bonus");
  NAMES(std::string, UpgradeValue5, "bonus");
  std::array<const std::string*, 6> UpgradeValues() const {
    return {&UpgradeValue0, &UpgradeValue1, &UpgradeValue2, &UpgradeValue3, &UpgradeValue4, &UpgradeValue5};
  }
};

class FormulaCfgLoader : public GroupsOf<FormulaCfg, "formula_cfg"> {
 public:
  // none if `level` is above the last row
  Row<FormulaCfg> GetConfig(int id, int level) const { return BandOf(GroupsOf::GetConfig(id), level); }
};
