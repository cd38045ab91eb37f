/*
 * Turns the texts of dragon rows into numbers and answers what a level costs and gives.
 * DragonGains starts with the base bonuses and adds those of the steps below the level, so it
 * relies on the lists that both Init methods fill.
 */
#include "tables/dragons.h"

#include "base/text.h"
#include "tables/formula_parser.h"
#include "tables/number_lists.h"
#include "tables/property_texts.h"

REGISTER(DragonMainCfgLoader);
REGISTER(DragonPropLoader);

void DragonMainCfg::Init() {
  // Unless there are exactly two parts, itemId and needNum keep their values.
  if (auto parts = SplitList(OpenNeedItem, ','); parts.size() == 2) {
    itemId = ParseInt(parts[0]);
    needNum = ParseInt(parts[1]);
  }
  const auto condition = SplitList(OpenCondition, ',');
  for (std::string_view part : condition) openCondition.push_back(ParseInt(part));
  // "5,30" gives openCondition {5, 30}, while openCondition2 keeps the level as the text "30".
  if (condition.size() > 1) openCondition2 = condition[1];
  ParseSource(BaseProp, baseProP);
  if (!DeblockingSkill.empty()) Parse(DeblockingSkill, skillList);  // pairs
  strSkillLength = int(skillList.size());
}
void DragonPropCfg::Init() { ParseSource(UpgradeProp, upgradeProPLong); }
int DragonPropCfg::Cost() const {
  return int(FormulaParserManager::CalcFormula({{"Level", float(Level)}}, UpgradeCapitalValue));
}
Row<DragonPropCfg> DragonPropLoader::GetConfig(int dragon, int level) const {
  if (auto steps = GroupsOf::GetConfig(dragon))
    for (auto& step : *steps)
      if (step.Level == level) return &step;
  return nullptr;
}

std::vector<std::pair<int, int>> DragonGains(const DragonMainCfg& dragon, int level) {
  std::vector<std::pair<int, int>> sums;
  auto add = [&](const std::vector<int64_t>& gains) {
    for (int64_t gain : gains) {
      const int type = GameItemUtil::GetPropertyType(gain);
      // The linear search keeps properties in the order in which they first appear; a map would
      // sort them.
      auto sum = std::ranges::find(sums, type, &std::pair<int, int>::first);
      // Inserting can invalidate iterators, so the one that emplace returns is used from here on.
      if (sum == sums.end()) sum = sums.emplace(sums.end(), type, 0);
      sum->second += GameItemUtil::GetPropertyValue(gain);
    }
  };
  add(dragon.baseProP);
  // Each step leads from its own level to the next: level 3 adds steps 1 and 2, and level 1 adds
  // none. Missing steps add nothing.
  for (int from = 1; from < level; ++from)
    if (auto step = ConfigManager::Get<DragonPropLoader>()->GetConfig(dragon.ID, from)) add(step->upgradeProPLong);
  return sums;
}
