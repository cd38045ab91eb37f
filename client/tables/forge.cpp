/*
 * Looks up the rows for refining, enchanting and rerolling worn equipment, and adds up the bonus
 * of the first two. SmithyShare follows two chains that start at the place: one leads through a
 * list of levels to a fixed bonus, the other through a stage to a formula. The lookups return null
 * if nothing fits, and SmithyShare counts a broken chain as 0.
 */
#include "tables/forge.h"

#include "tables/formula_parser.h"
#include "tables/things.h"

REGISTER(RefineMainCfgLoader);
REGISTER(RefinePropCfgLoader);
REGISTER(InspiritMainCfgLoader);
REGISTER(InspiritPropCfgLoader);
REGISTER(ShopisticaCfgLoader);
REGISTER(RestEquipPropCfgLoader);

// Returns the last of the rows that fit, because later rows replace earlier ones.
template <class T, class Fits>
static Row<T> LastOf(const Row<std::deque<T>>& rows, Fits fits) {
  if (rows)
    for (auto row = rows->rbegin(); row != rows->rend(); ++row)
      if (fits(*row)) return &*row;
  return nullptr;
}
Row<RefineMainCfg> RefineMainCfgLoader::GetCfg(int place, int type) const {
  return LastOf(GetConfig(place), [&](const RefineMainCfg& row) { return row.RefingType == type; });
}
Row<RefinePropCfg> RefinePropCfgLoader::GetCfg(int list, int level) const {
  return LastOf(GetConfig(list), [&](const RefinePropCfg& row) { return row.Level == level; });
}

Row<InspiritMainCfg> InspiritMainCfgLoader::GetCfg(int place, int level) const {
  // Both ends belong to a stage, so 1 to 10 includes level 10. If stages overlap, the first one
  // counts, unlike in LastOf.
  if (auto bands = GetConfig(place))
    for (const InspiritMainCfg& band : *bands)
      if (band.Level1 <= level && level <= band.Level2) return &band;
  return nullptr;
}
std::vector<int> InspiritMainCfgLoader::GetLimitList(int place) const {
  std::vector<int> limits;
  if (auto bands = GetConfig(place))
    for (const InspiritMainCfg& band : *bands) limits.push_back(band.Limit);
  return limits;
}

double SmithyShare(int place, int refined, int casts) {
  constexpr int ofPiece = 1;
  auto refining = ConfigManager::Get<RefineMainCfgLoader>()->GetCfg(place, ofPiece);
  auto step =
      refining ? ConfigManager::Get<RefinePropCfgLoader>()->GetCfg(refining->PropList, refined) : Row<RefinePropCfg>();
  auto band = ConfigManager::Get<InspiritMainCfgLoader>()->GetCfg(place, casts);
  auto stage = band ? ConfigManager::Get<InspiritPropCfgLoader>()->GetCfg(band->PropID) : Row<InspiritPropCfg>();
  // The shares are added, not multiplied: 0.02 from refining and 0.03 from casts give 0.05. The
  // formula gets the total number of casts as "Level", not the level within the stage.
  return (step ? step->Prop : 0) +
      (stage ? FormulaParserManager::CalcFormula({{"Level", float(casts)}}, stage->Prop) : 0);
}

std::pair<int, int> ShopisticaCfg::Price() const {
  // The table has the count first, the result has the item first: {5, 20290011} becomes (20290011,
  // 5). A list with fewer than two numbers gives (0, 0).
  auto of = [](const std::vector<int>& use) { return use.size() < 2 ? std::pair(0, 0) : std::pair(use[1], use[0]); };
  switch (Wash(Rtype)) {
    case Wash::Material: return of(use1Array);
    // The gold list holds just an amount, so the item comes from the currency.
    case Wash::Gold: return use2Array.empty() ? std::pair(0, 0) : std::pair(ThingOf(CapitalType::Gold), use2Array[0]);
    case Wash::OrangeStone: return of(use3Array);
    case Wash::RedStone: return of(use4Array);
    default: return {0, 0};
  }
}
Row<ShopisticaCfg> ShopisticaCfgLoader::Find(int place, int weaponType, Wash way, int kept) const {
  // `kept` must match exactly; there is no fallback to a row for fewer kept properties.
  if (auto rows = GetResetEquip(place, weaponType))
    for (const ShopisticaCfg& row : *rows)
      if (row.Rtype == int(way) && row.Lockcount == kept) return &row;
  return nullptr;
}

Row<RestEquipPropCfg> RestEquipPropCfgLoader::GetMinValue(int group, int property) const {
  auto rows = GetCfgList(group, property);
  // ReadRow adds a row to each list it creates, so a list that is found has a front and a back.
  // Lowest and highest rely on the order of rows in the table; nothing is sorted here.
  return rows ? &rows->front() : nullptr;
}
Row<RestEquipPropCfg> RestEquipPropCfgLoader::GetMaxValue(int group, int property) const {
  auto rows = GetCfgList(group, property);
  return rows ? &rows->back() : nullptr;
}
std::vector<int> RestEquipPropCfgLoader::Properties(int group) const {
  std::vector<int> properties;
  // The key is the pair of group and property, so this goes through the keys of all groups.
  for (auto& [key, rows] : rows_.Entries())
    if (key.first == group) properties.push_back(key.second);
  return properties;
}
