/*
 * Prepares the table of beasts and computes how a piece of their equipment gains levels when fed.
 * Init turns text columns into lists, from which LeastColor reads the quality that a place
 * demands. BeastPiece joins the row of a piece with the growth row of its place; Fed spends
 * experience at the prices that Need gives, and TakesTwice builds on both.
 */
#include "tables/great_beasts.h"

#include "base/text.h"
#include "tables/formula_parser.h"
#include "tables/number_lists.h"

REGISTER(BeastMainCfgLoader);

void BeastMainCfg::Init() {
  const auto limits = SplitList(CallLimit, ';');
  // Counts malformed entries too, although callLimitList leaves them out.
  callLimitStrLength = int(limits.size());
  for (std::string_view limit : limits)
    if (auto parts = SplitList(limit, ','); parts.size() == 2)
      callLimitList.push_back({.index = ParseInt(parts[0]), .color = ParseInt(parts[1])});
  ParseSource(BaseProp, baseProp);
  ParseSource(SkillList, skillList);
}
int BeastMainCfg::LeastColor(int place) const {
  auto limit = std::ranges::find(callLimitList, place, [](const ColorInfo& each) { return int(each.index); });
  return limit == callLimitList.end() ? 1 : int(limit->color);
}

// Without a place, growth stays empty. Test the piece as a bool before calling Need or Bonus,
// which use the rows unchecked.
BeastPiece::BeastPiece(int equipment) : row(FindPiece(equipment)) {
  if (const int place = GetEquipPos<BeastEquipType>(equipment))
    growth = ConfigManager::Get<BeastEquipPropCfgLoader>()->GetConfig(place);
}
static int At(const std::string& formula, int level) {
  return int(FormulaParserManager::CalcFormula({{"GodBeastEquipmentLevel", float(level)}}, formula));
}
int BeastPiece::Bonus(int level) const { return At(growth->AddProp, level); }
int BeastPiece::Need(int level) const {
  // A negative formula result becomes 0, which Fed takes as the end of growth.
  return level < row->MaxPartValue ? std::max(0, At(growth->NeedExp, level)) : 0;
}
BeastPiece::Level BeastPiece::Fed(Level now, int experience) const {
  now.exp += experience;
  // The price is computed again after each level. With prices of 100, 150 and 200, feeding 300 to
  // a new piece gives level 2 with 50 left over. At the highest level the rest stays in exp.
  for (int need = Need(now.level); need > 0 && now.exp >= need; need = Need(now.level)) {
    now.exp -= need;
    ++now.level;
  }
  return now;
}
bool BeastPiece::TakesTwice(Level now, int experience) const { return Need(Fed(now, experience).level) > 0; }
