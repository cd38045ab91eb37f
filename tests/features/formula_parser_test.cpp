#include "tables/formula_parser.h"

#include <gtest/gtest.h>

TEST(Formulas, AreWorkedOutAsTablesMeanThem) {
  const std::pair<const char*, float> cases[] = {{"2+3*4", 14}, {"(2+3)*4", 20}, {"8-3-2", 3}, {"2^3^2", 512},
      {"7/0", 0}, {"-3+5", 2}, {"5--3", 8}, {"5+-+-3", 8}, {"-(2+3)", 1}, {"1.5*2", 3}, {".5", 0.5f}, {"1.2.3", 0},
      {"@Level*10", 40}, {"#Level*10", 40}, {"@Level*@Missing", 0}, {"R[1,10]", 0}, {"P1*3+1", 1},
      // these formulas are invalid
      {"2 + 3", 0}, {"2+", 0}, {"(2+3", 0}, {"2+3)", 0}, {"2(3)", 0}, {"@9a", 0}, {"&abc+1", 0}, {"Level", 0},
      {"*2", 0}, {"", 0}, {"()", 0}, {"5-", 0}};
  for (auto& [formula, value] : cases)
    EXPECT_FLOAT_EQ(FormulaParserManager::CalcFormula({{"Level", 4}}, formula), value) << formula;
  std::string longest = "1";
  while (longest.size() < 255) longest += "+1";
  EXPECT_EQ(FormulaParserManager::CalcFormula(longest), 128);
  EXPECT_EQ(FormulaParserManager::CalcFormula("-" + longest), 0);
  EXPECT_EQ(FormulaParserManager::CalcFormula(Ref<NetObject>(), "2+3"), 0);

  const Ref<NetObject> player = New<NetObject>(7);
  player->SetProp("Level", 9);
  player->SetProp("VIPLevel", 2);
  EXPECT_EQ(FormulaParserManager::CalcFormula({{"Level", 4}}, "@Level*10+@VIPLevel", player), 42);
}
