/*
 * Does the work that runes, souls and shield parts have in common: raising a treasure for currency
 * and dismantling treasures for their worth. Raise checks, pays, lifts and notes the coins, in
 * that order. Both salvage functions check the whole request before they take anything, so a
 * refused one changes nothing.
 */
#include "sandbox/answers/treasures/treasures.h"

#include <set>

#include "sandbox/answers/answers.h"
#include "sandbox/answers/role/gains.h"
#include "tables/formula_parser.h"
#include "tables/items.h"

namespace sandbox {

static int At(const std::string& formula, int level) {
  // Fractions are cut off, so a price of 12.9 becomes 12.
  return int(FormulaParserManager::CalcFormula({{"Level", float(level)}}, formula));
}

// Neither pays nor checks the highest level; that is up to the caller.
void Lift(Item& treasure, std::span<const std::string> more) {
  const int level = treasure.Get(prop::Level) + 1;
  std::vector<PropInfo> gains = GainsOf(treasure);
  // Formulas belong to the properties by position and are read at the new level: from 4 to 5, a
  // formula of Level * 2 adds 10.
  for (size_t i = 0; i < gains.size() && i < more.size(); ++i) gains[i].propValue += float(At(more[i], level));
  SetGains(treasure, gains);
  treasure.Set(prop::Level, level);
}

bool CanRaise(Player& p, const Item& treasure, int highest, int currency, const std::string& cost) {
  const int level = treasure.Get(prop::Level), price = At(cost, level);
  return level < highest && price > 0 && CanPay(p, {{CapitalType(currency), price}});
}
bool Raise(
    Player& p, Item& treasure, int highest, int currency, const std::string& cost, std::span<const std::string> more) {
  // The price is that of the current level, so it must be read before Lift changes it.
  const int price = At(cost, treasure.Get(prop::Level));
  if (!CanRaise(p, treasure, highest, currency, cost) || !Pay(p, {{CapitalType(currency), price}})) return false;
  Lift(treasure, more);
  // This sum is what the salvage of runes and souls pays back.
  treasure.Add(prop::UpgradeCoin, price);
  return true;
}

bool SalvagePlaces(Player& p, int container, const std::vector<ThingPlace>& places, Amounts (*WorthOf)(const Item&)) {
  View& bag = p.Bag(container);
  Amounts sum;
  // The set makes a place that is named twice count once in the worth.
  for (int place : std::set<int>(places.begin(), places.end())) {
    Ref<Item> thing = bag.SeenAt(place);
    const Amounts worth = thing ? WorthOf(*thing) : Amounts();
    if (worth.empty()) return false;
    sum.insert(sum.end(), worth.begin(), worth.end());
  }
  if (sum.empty()) return false;
  for (int place : places) bag.Remove(place);
  Give(p, sum);
  return true;
}

bool SalvageKinds(Player& p, const std::vector<ThingsOfAKind>& kinds, int type) {
  Amounts taken, worth;
  for (auto& [kind, count] : kinds) {
    auto item = GameItemUtil::GetItemMainCfg(kind);
    // An entry of the wrong type refuses the request even if its count is 0, because that count is
    // skipped only afterwards.
    if (!item || item->Type != type || count > p.Bag().Count(item->ID)) return false;
    if (count < 1) continue;
    taken.emplace_back(item->ID, count);
    worth.emplace_back(-item->DecomposeCapitalType, int64_t(count) * std::max(1, item->DecomposeCapitalNum));
  }
  if (taken.empty() || !Pay(p, taken)) return false;
  Give(p, worth);
  return true;
}

}  // namespace sandbox
