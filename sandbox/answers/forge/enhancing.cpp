#include <numeric>

#include "records/equipment.h"
#include "records/forge.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/forge/forged.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/errors.h"
#include "tables/equipment.h"
#include "tables/formula_parser.h"
#include "tables/formulas.h"
#include "tables/properties.h"
#include "tables/property_texts.h"

namespace sandbox {

// Levels of gear places: they add to whatever is worn there.

namespace {
struct Step {
  Row<EquipMainCfg> piece;
  Row<FormulaCfg> formula;
  Row<UpgradeExpCfg> experience;
  int level = 0;
  Amounts Price() const {
    return {{CapitalType(formula->UpCapitalType),
        int(FormulaParserManager::CalcFormula({{"Level", float(level)}}, formula->UpgradeCapitalValue))}};
  }
  explicit operator bool() const { return piece && formula && experience && level < piece->MaxPartValue; }
};
Step StepAt(Player& p, int slot, int level) {
  Step step{p.Bag(Worn).At(slot) ? BestAt(p, slot, &EquipMainCfg::MaxPartValue) : nullptr, {}, {}, level};
  if (step.piece) step.formula = ConfigManager::Get<FormulaCfgLoader>()->GetConfig(step.piece->FormulaID, level);
  if (step.piece) step.experience = ConfigManager::Get<UpgradeExpLoader>()->GetConfig(step.piece->UpGradeExp, level);
  return step;
}

// Returns what the levels of a place add to the properties of its piece. A plain piece can't use all levels.
std::array<float, 6> GainsOf(const EquipMainCfg& piece, int levels) {
  std::array<float, 6> gains{};
  for (int level = 0; level < std::min(levels, piece.MaxPartValue); ++level)
    if (auto formula = ConfigManager::Get<FormulaCfgLoader>()->GetConfig(piece.FormulaID, level))
      for (size_t k = 0; k < gains.size(); ++k)
        gains[k] += float(GameItemUtil::GetPropertyValue(ParseLong(*formula->UpgradeValues()[k])));
  return gains;
}

void FillPlaces(Player& p) {
  auto places = PartLevels::Of(p);
  for (int slot = places.Count() + 1; slot <= p.Bag(Worn).capacity; ++slot) places.Put({.part = slot});
}
// Updates these gains, because the player may wear another piece now. An update may also have changed the tables.
void CountGainsAgain(Player& p, Gains&) {
  FillPlaces(p);
  auto places = PartLevels::Of(p);
  for (auto& [slot, worn] : p.Bag(Worn).Items()) {
    PartLevels place = places[slot - 1];
    const Step step = StepAt(p, slot, place.level);
    if (!step.piece) continue;
    const auto gains = GainsOf(*step.piece, place.level);
    if (gains == place.prop) continue;
    place.prop = gains;
    places.Set(slot - 1, place);
  }
}

// Returns all pieces that can be raised, if the player can pay for all together. A single step is nearly always
// affordable.
Parts PiecesToRaise(Player& p) {
  Parts pieces;
  Amounts price;
  for (auto& [slot, piece] : p.Bag(Worn).Items()) {
    const Step step = StepAt(p, slot, PartLevels::Find(p, slot)->level);
    if (!step || step.piece->EquipType == "Wing") continue;
    pieces.push_back(step.piece->ID);
    for (auto& part : step.Price()) price.push_back(part);
  }
  return CanPay(p, price) ? pieces : Parts();
}

// Pays for as many of these places as possible, from the first on. Returns them.
std::vector<int> PayForSome(Player& p, const std::vector<int>& slots) {
  FillPlaces(p);
  std::vector<int> paid;
  Amounts price;
  for (int slot : slots) {
    const Step step = StepAt(p, slot, PartLevels::Find(p, slot)->level);
    if (!step || step.piece->EquipType == "Wing") continue;
    Amounts sum = price;
    for (auto& part : step.Price()) sum.push_back(part);
    if (CanPay(p, sum)) {
      price = sum;
      paid.push_back(slot);
    }
  }
  if (!paid.empty()) PayAtOnce(p, price);  // otherwise the player reads what was lacking
  return paid;
}
void Raise(Player& p, int slot) {
  auto places = PartLevels::Of(p);
  PartLevels place = places[slot - 1];
  const int level = place.level;
  const Step step = StepAt(p, slot, level);
  auto value = [&](const std::string& formula) {
    return FormulaParserManager::CalcFormula({{"Level", float(level)}}, formula);
  };
  place.exp += value(step.experience->UpExp);
  if (const float needs = value(step.experience->UpNeedExp); place.exp >= needs) {
    place.exp -= needs;
    place.prop = GainsOf(*step.piece, ++place.level);
  } else places.Repeat(slot - 1, &PartLevels::level);
  places.Set(slot - 1, place);
}
bool RaiseSome(Player& p, const std::vector<int>& slots) {
  const std::vector<int> paid = PayForSome(p, slots);
  for (int slot : paid) Raise(p, slot);
  if (paid.empty()) {
    p.Error(NotPossibleNow);
  } else {
    Grow(p);
  }
  return !paid.empty();
}
}  // namespace

ANSWERS {
  When(Growing, CountGainsAgain);
  constexpr int smithy = 2, onTab = 201, onPage = 211;
  LightFor({onTab, onPage}, smithy, PiecesToRaise);
  On<RaisePlace>([](Player& p, const RaisePlace& wish) { RaiseSome(p, {wish.place}); });
  On<RaiseAllPlaces>([](Player& p) {
    std::vector<int> all(size_t(p.Bag(Worn).capacity));
    std::iota(all.begin(), all.end(), 1);
    if (RaiseSome(p, all)) p.Send(AllPlacesRaised());
  });
}

}  // namespace sandbox
