/*
 * Raises the levels of the places where equipment is worn, paid for with currency and driven by
 * formulas in the tables. Raise looks up the step for the worn piece and the place's level, takes
 * the price, adds experience and, once there is enough, raises the level and the place's
 * properties. Places are numbered from 1 but their records from 0, and FillPlaces must run before
 * a record is read.
 */
#include "records/equipment.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/world/errors.h"
#include "tables/equipment.h"
#include "tables/formula_parser.h"
#include "tables/formulas.h"
#include "tables/properties.h"
#include "tables/property_texts.h"

namespace sandbox {

// Levels of the places where things are worn.

namespace {
struct Step {
  Row<EquipMainCfg> piece;
  Row<FormulaCfg> formula;
  Row<UpgradeExpCfg> experience;
  int level = 0;
  Amounts Price() const { return {{-formula->UpCapitalType, int(FormulaParserManager::CalcFormula({{"Level", float(level)}}, formula->UpgradeCapitalValue))}}; }
  // False for an empty place, a missing table row or a place at its highest level. Price and the
  // formulas use these rows, so they may be read only after this check.
  explicit operator bool() const { return piece && formula && experience && level < piece->MaxPartValue; }
};
Step StepAt(Player& p, int slot, int level) {
  Ref<Item> thing = p.Bag(Worn).At(slot);
  Step step{thing ? ConfigManager::Get<EquipMainCfgLoader>()->GetConfig(thing->configId) : nullptr, {}, {}, level};
  if (step.piece) step.formula = ConfigManager::Get<FormulaCfgLoader>()->GetConfig(step.piece->FormulaID, level);
  if (step.piece) step.experience = ConfigManager::Get<UpgradeExpLoader>()->GetConfig(step.piece->UpGradeExp, level);
  return step;
}

void FillPlaces(Player& p) {
  auto places = PartLevels::Of(p);
  for (int slot = places.Count() + 1; slot <= p.Bag(Worn).capacity; ++slot) places.Add({.part = slot});
}

bool Raise(Player& p, int slot) {
  FillPlaces(p);
  auto places = PartLevels::Of(p);
  PartLevels place = places[slot - 1];
  const int level = place.level;
  const Step step = StepAt(p, slot, level);
  // Pay comes last, so a refused step costs nothing.
  if (!step || step.piece->EquipType == "Wing" || !Pay(p, step.Price())) return false;
  auto value = [&](const std::string& formula) { return FormulaParserManager::CalcFormula({{"Level", float(level)}}, formula); };
  place.exp += value(step.experience->UpExp);
  // What is left carries over, and one call raises one level at most: 90 points plus 30, with 100
  // needed, leave 20.
  if (const float needs = value(step.experience->UpNeedExp); place.exp >= needs) {
    place.exp -= needs, ++place.level;
    for (size_t k = 0; k < place.prop.size(); ++k) place.prop[k] += float(GameItemUtil::GetPropertyValue(ParseLong(*step.formula->UpgradeValues()[k])));
  } else places.Repeat(slot - 1, &PartLevels::level);
  places.Set(slot - 1, place);
  return true;
}
}  // namespace

ANSWERS {
  When(SceneEntered, FillPlaces);
  On(CLIENT_CUSTOMMSG_UPGRADE_EQUIP, [](Player& p, Args a) {  // 1, and a place
    Raise(p, a.Int(1)) ? Dress(p) : p.Error(NotPossibleNow);
  });
  On(CLIENT_CUSTOMMSG_UPGRADE_ALL_EQUIP, [](Player& p, Args) {  // each place once, as long as the money lasts
    int raised = 0;
    // A refused place doesn't end the loop, so later ones still get their try.
    for (int slot = 1; slot <= p.Bag(Worn).capacity; ++slot) raised += Raise(p, slot);
    if (raised == 0) return p.Error(NotPossibleNow);
    Dress(p);
    p.Send(SERVER_CUSTOMMSG_UPGRADE_ALL_EQUIP_RESULT);
  });
}

}  // namespace sandbox
