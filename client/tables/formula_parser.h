#pragma once  // To reckon an amount that a table writes as a formula: FormulaParserManager::CalcFormula
#include <map>

#include "net/net_object.h"

// Amounts that tables write as formulas: "@Level*10+(3-$Def)^2". "@" names a property of the object itself, "#" of its
// skill, "$" and "%" of the target. With values by name the sign before a name does not matter.
//
//   FormulaParserManager::CalcFormula({{"Level", 4}}, row->UpgradeExp);
//   FormulaParserManager::CalcFormula(MainPlayer(), row->Formula);
//
// Formulas have no blanks. What cannot be read, what is missing and a division by 0 give 0, without a line in the log.
class FormulaParserManager {
 public:
  using Values = std::map<std::string, float, std::less<>>;

  static float CalcFormula(
      const Ref<NetObject>& object, const std::string& formula, const Ref<NetObject>& skill = nullptr);
  static float CalcFormula(  // what is not among the values is asked of the object
      const Values& values, const std::string& formula, const Ref<NetObject>& object = nullptr);
  static float CalcFormula(const std::string& formula) { return CalcFormula(Values(), formula); }
  static float CalcSkillFormula(const Ref<NetObject>& self, const Ref<NetObject>& selfSkill,
      const Ref<NetObject>& target, const std::string& formula);
  static bool CheckFormula(std::string_view formula) { return !formula.empty() && formula.size() < 256; }
};
