/*
 * Turns the text columns of charms into costs, unlock conditions and bonuses. HorcruxGains finds a
 * charm's formula row through PropID, evaluates the formulas at the level, and then applies the
 * shares of the writing.
 */
#include "tables/vessels.h"

#include <algorithm>

#include "base/text.h"
#include "tables/formula_parser.h"
#include "tables/number_lists.h"

REGISTER(HorcruxCfgLoader);
REGISTER(HorcruxPropCfgLoader);

void HorcruxCfg::Init() {
  // An entry without exactly two parts is left out: "5,2;7" gives one cost, two of item 5.
  for (std::string_view entry : SplitList(EnchantmentItem, ';'))
    if (auto cost = SplitList(entry, ','); cost.size() == 2)
      EnchantmentItems.push_back({ParseInt(cost[0]), ParseInt(cost[1])});
  ParseSource(RandomAddRate, RandomAddRates);
}

std::vector<int> HorcruxCfgLoader::GetLargeClassList() const {
  std::vector<int> classes;
  for (auto& [id, row] : GetData())
    if (std::ranges::find(classes, row.Type) == classes.end()) classes.push_back(row.Type);
  return classes;
}
std::vector<int> HorcruxCfgLoader::GetSmallClassList(int large) const {
  std::vector<int> vessels;
  for (auto& [id, row] : GetData())
    if (row.Type == large) vessels.push_back(id);
  return vessels;
}

// The cast drops the fraction, so a result of 12.9 counts as 12, in prices and bonuses alike.
static int Calc(const std::string& formula, int level) {
  return int(FormulaParserManager::CalcFormula({{"HorLevel", float(level)}}, formula));
}
std::vector<PropInfo> HorcruxPropCfg::At(int level) const {
  std::vector<PropInfo> gains;
  for (auto [property, formula] : {std::pair(Prop1, &PropValue1), {Prop2, &PropValue2}, {Prop3, &PropValue3}})
    if (property > 0) gains.push_back({GameItemUtil::GetPropertyType(property), float(Calc(*formula, level))});
  return gains;
}
int HorcruxPropCfg::Cost(int level) const { return Calc(Capital, level); }

HorcruxUnlock::HorcruxUnlock(const HorcruxCfg& vessel) {
  const auto parts = Split(vessel.Unlock, ',');
  if (parts.size() != 3) return;
  const int number = ParseInt(parts[0]);
  // An unknown number leaves `kind` at None although `what` and `count` are still filled, so check
  // `kind` first.
  kind = number == Vessel || number == Gift ? Kind(number) : None;
  what = ParseInt(parts[1]);
  count = ParseInt(parts[2]);
}

std::vector<PropInfo> HorcruxGains(const HorcruxCfg& vessel, int level, const std::array<int32_t, 4>& writing) {
  auto row = ConfigManager::Get<HorcruxPropCfgLoader>()->GetConfig(vessel.PropID);
  if (!row || level < 1) return {};
  std::vector<PropInfo> gains = row->At(level);
  // Must run before the loop below appends its bonuses, which are not scaled by this share. With
  // writing[0] = 150, a bonus of 200 becomes 230.
  for (PropInfo& gain : gains) gain.propValue *= 1 + float(writing[0]) / 1000;
  const int64_t whole[] = {vessel.RProp2, vessel.RProp3, vessel.RProp4};
  // whole[i] belongs to writing[i + 1], because writing[0] is the general share. An amount of 80
  // at 250 thousandths gives 20.
  for (size_t i = 0; i < 3; ++i)
    if (whole[i] > 0 && writing[i + 1] > 0)
      gains.push_back({GameItemUtil::GetPropertyType(whole[i]),
          float(GameItemUtil::GetPropertyValue(whole[i])) * float(writing[i + 1]) / 1000});
  return gains;
}
