#pragma once  // To compute an amount that a table writes as a formula: FormulaParserManager::CalcFormula
#include <map>

#include "net/net_object.h"

// Computes formulas from tables, such as "@Level*10+(3-$Def)^2". "@" names a property of the object itself, "#" one of
// its skill, "$" and "%" one of the target. If the values are passed by name, the sign before a name doesn't matter.
//
//   FormulaParserManager::CalcFormula({{"Level", 4}}, row->UpgradeExp);
//   FormulaParserManager::CalcFormula(MainPlayer(), row->Formula);
//
// Formulas contain no spaces. An unreadable formula, a missing value and a division by 0 give 0, without a line in the
// log.
class FormulaParserManager {
 public:
  using Values = std::map<std::string, float, std::less<>>;

  static float CalcFormula(
      const Ref<NetObject>& object, const std::string& formula, const Ref<NetObject>& skill = nullptr);
  static float CalcFormula(  // names that `values` lacks are read from `object`
      const Values& values, const std::string& formula, const Ref<NetObject>& object = nullptr);
  static float CalcFormula(const std::string& formula) { return CalcFormula(Values(), formula); }
  static float CalcSkillFormula(const Ref<NetObject>& self, const Ref<NetObject>& selfSkill,
      const Ref<NetObject>& target, const std::string& formula);
  static bool CheckFormula(std::string_view formula) { return !formula.empty() && formula.size() < 256; }
};
