/*
 * Gives souls their level and properties when they are made, raises them, and turns unwanted ones
 * into currency. A new soul passes through the ThingMade handler, which may plan its dismantling
 * if the player has switched that on and neither the soul box nor a recipe wants it. Raised souls
 * keep a sum of experience and coins, so that JoinSoul can carry both into a new soul and
 * SoulWorth can pay the coins back. Souls in the box and the trained spirit together feed the
 * Growing handler.
 */
#include "properties/souls.h"
#include "tables/named.h"
#include "tables/souls.h"

#include "records/equipment.h"
#include "records/souls.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/treasures/treasures.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/full_bags.h"
#include "tables/formula_parser.h"
#include "tables/recipes.h"

namespace sandbox {

// Souls: players get a plain one every few levels. Better ones are made of them. Dismantled souls give what others need
// to grow.

static Row<SoulMainCfg> SoulOf(const Item& thing) {
  return ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(thing.configId);
}
static Amounts SoulWorth(const Item& thing) {
  auto soul = SoulOf(thing);
  if (!soul || soul->DecomposeCapitalType < 1) return {};
  Amounts worth{{CapitalType(soul->DecomposeCapitalType), int64_t(soul->DecomposeValue) * std::max(1, thing.Amount())}};
  // What was spent on raising is paid back as a second amount, in the currency that raising costs.
  if (const int invested = thing.Get(prop::UpgradeCoin)) worth.emplace_back(-soul->UpCapitalType, invested);
  return worth;
}

// Returns the experience for that level. It is passed on when the soul is made into a new one.
static int64_t Needs(const SoulMainCfg& soul, int level) {
  return int64_t(FormulaParserManager::CalcFormula({{"Level", float(level)}}, soul.UpgradeExp));
}
static void CountExperience(Item& thing) {  // for souls that were raised in older versions, which didn't count it
  auto soul = SoulOf(thing);
  int64_t experience = 0;
  const int reached = soul ? std::min(thing.Get(prop::Level), soul->MaxLevel) : 0;
  // Counting begins above the level the soul is made with, as that one was free. A soul made at
  // level 1 and now at 3 has the needs of levels 2 and 3.
  for (int level = soul ? std::max(1, soul->Level) + 1 : 1; level <= reached; ++level)
    experience += Needs(*soul, level);
  // The value only goes up. A soul made by JoinSoul may hold more experience than its level needs,
  // and that must not be lost.
  if (thing.Get(prop::Exp) < experience) thing.Set(prop::Exp, experience);
}
// Returns null if the soul could not be put anywhere. When the soul bag is full, it goes to
// LeftOver and the player is told.
Ref<Item> JoinSoul(Player& p, int id, int64_t experience, int money) {
  View& bag = p.Bag(SoulBag).FreeSlot() ? p.Bag(SoulBag) : p.Bag(LeftOver);
  Ref<Item> made = bag.Put(id, 1, {{"Exp", experience}, {"UpgradeCoin", money}});
  if (!made) return nullptr;
  // This must come before the levels are added, because the handler sets the first level and the
  // properties that Lift builds on.
  ThingMade(p, *made);
  if (bag.id == LeftOver) TellWaiting(p, id);
  auto soul = SoulOf(*made);
  auto more = soul ? ConfigManager::Get<SoulAttributeFormulaCfgLoader>()->GetConfig(soul->FormulaID) : nullptr;
  for (int level = made->Get(prop::Level) + 1; more && level <= soul->MaxLevel; ++level) {
    const int64_t needs = Needs(*soul, level);
    // A need below 1 ends the loop, so a formula without a price gives no free levels.
    if (needs < 1 || experience < needs) break;
    // Only the local number shrinks, while the soul keeps the full sum in Exp. With 250 at level 1
    // and needs of 100 and 200 it reaches level 2, and the other 150 stay counted.
    experience -= needs;
    Lift(*made, more->UpgradeAddProp());
  }
  return made;
}

// True if the soul is the first of its kind and there is a place for it, now or later. `itself` is this soul if it is
// in the bag already.
static bool CouldWear(Player& p, const SoulMainCfg& soul, const Item* itself) {
  // MSType is a set of bits, and one shared bit is enough to be of the same kind: 6 and 2 share
  // the 2.
  for (auto& [slot, other] : p.Bag(SoulBag).Items())
    if (auto its = SoulOf(*other); other.get() != itself && its && (its->MSType & soul.MSType)) return false;
  std::vector<int> worn;
  for (auto& [place, other] : p.Bag(SoulBox).Items()) worn.push_back(other->configId);
  return IsForSoulBox(soul, worn);
}
// True if recipes still need souls of this kind.
static bool IsForRecipe(Player& p, const SoulMainCfg& soul, const Item* itself) {
  int lacking = 0;
  for (const UseInRecipe& use : UsesInRecipes(soul.ID, p.Get(prop::Level), p.Get(prop::Prof))) lacking += use.UsesUp();
  // Other souls of this kind in the bag cover the need first, one for each slot. If recipes use 3
  // and 2 others are there, 1 is lacking and this soul is kept; with 3 others it is not.
  for (auto& [slot, other] : p.Bag(SoulBag).Items()) lacking -= other.get() != itself && other->configId == soul.ID;
  return lacking > 0;
}
// The setting, the properties and the color are compared first, so the bag and the recipes are
// searched only for souls that could be dismantled at all.
static bool PartsByItself(Player& p, const SoulMainCfg& soul, const Item* itself = nullptr) {
  return p.Get(prop::AutoResolveSoul) && soul.AddProp1 == 0 && soul.Color <= p.Get(prop::AutoResolveSoulMaxColor) &&
      !CouldWear(p, soul, itself) && !IsForRecipe(p, soul, itself);
}

ANSWERS {
  constexpr int onPage = 17006, onTab = 17009, onHero = 13, always = 0;
  LightFor(onPage, always, PlacesToRaise<SoulOf, SoulBox>);
  LightFor({onPage, onTab, onHero}, always, PlacesToFill<SoulBag, SoulBox>);
  When(Growing, [](Player& p, Gains& gains) {
    for (auto& [place, soul] : p.Bag(SoulBox).Items()) gains.Add(GainsOf(*soul));
    // The trained spirit adds three properties, each from its own formula of the level. At level 0
    // it gives nothing.
    auto row = ConfigManager::Get<PropspiritCfgLoader>()->GetCfg();
    if (const int level = p.Get(prop::spipro_lvl); row && level > 0)
      for (auto [property, amount] :
          {std::pair(row->PropName1, &row->Prop1), {row->PropName2, &row->Prop2}, {row->PropName3, &row->Prop3}})
        gains.Add(std::vector<PropInfo>{
            {property, std::rint(FormulaParserManager::CalcFormula({{"Level", float(level)}}, *amount))}});
  });
  When(NewRole, [](Player& p) { p.Set(prop::AutoResolveSoulMaxColor, 2); });
  When(SceneEntered, [](Player& p) {
    // A color below 1 would match no choice that ResolveSoulsUpTo accepts, so it gets the value of
    // a new role.
    if (p.Get(prop::AutoResolveSoulMaxColor) < 1) p.Set(prop::AutoResolveSoulMaxColor, 2);
    for (int view : {SoulBox, SoulBag})
      for (auto& [slot, soul] : p.Bag(view).Items()) CountExperience(*soul);
  });
  When(ThingMade, [](Player& p, Item& thing) {
    auto soul = SoulOf(thing);
    // Souls with properties are finished already; going on would undo the levels they have gained.
    if (!soul || AddedProperties::Of(thing).Count() > 0) return;
    if (soul->Type != Named::Powder) thing.Set(prop::Level, std::max(1, soul->Level));
    SetGains(thing, Unpack({soul->AddProp0, soul->AddProp1, soul->AddProp2, soul->AddProp3}));
    const auto isNew = [](const Item& it) { return it.view && (it.view->id == SoulBag || it.view->id == LeftOver); };
    // The dismantling is put off because the caller may still work with the soul, as JoinSoul does
    // when it adds levels after this handler. The Ref keeps the soul alive until then.
    if (PartsByItself(p, *soul, &thing) && isNew(thing))  // dismantled once it lies in the soul bag, or next to it
      p.world.After(0, {&p, [&p, isNew, soul = Ref<Item>(&thing)] {
        const std::string name = "name_" + std::to_string(soul->configId);
        const Amounts worth = SoulWorth(*soul);
        // The place is checked again, since the soul may have been moved since, for example into
        // the soul box. Its worth is also taken only now, with all that was added meanwhile.
        if (worth.empty() || !isNew(*soul)) return;
        soul->view->Remove(soul->slot);
        Give(p, worth);
        p.Notice("soul_parted", {name});
      }});
  });
  When(LevelReached, [](Player& p, int level) {
    constexpr int from = 12, each = 3;
    constexpr std::array plain{20320001, 20320002, 20320003, 20320004, 20320005};
    if (level < from || level % each != 0) return;
    // Level 12 gives the first soul, 15 the second and 24 the fifth; at 27 the row starts over.
    const int soul = plain[size_t(level / each - from / each) % plain.size()];
    auto row = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(soul);
    // This is asked before Give, while the new soul isn't in the bag and can't count as another of
    // its kind. If it will be dismantled, the notice of joining is left out.
    const bool parts = row && PartsByItself(p, *row);
    Give(p, {{soul, 1}});
    if (!parts) p.Notice("soul_joins", {"name_" + std::to_string(soul)});
  });

  On<ResolveSoul>([](Player& p, const ResolveSoul& wish) {
    if (wish.bag != SoulBag || !SalvagePlaces(p, SoulBag, {wish.soul}, SoulWorth)) p.Error(NotPossibleNow);
  });
  On<ResolveSouls>([](Player& p, const ResolveSouls& wish) {
    if (!SalvagePlaces(p, SoulBag, wish.things, SoulWorth)) p.Error(NotPossibleNow);
  });
  On<SwitchSoulResolving>([](Player& p) { p.Set(prop::AutoResolveSoul, !p.Get(prop::AutoResolveSoul)); });
  On<ResolveSoulsUpTo>([](Player& p, const ResolveSoulsUpTo& wish) {
    // Other colors are ignored without an error, and the old choice stays.
    if (wish.color >= 1 && wish.color <= 4) p.Set(prop::AutoResolveSoulMaxColor, wish.color);
  });
  On<RaiseSoul>([](Player& p, const RaiseSoul& wish) {
    Ref<Item> worn = wish.bag == SoulBox ? p.Bag(SoulBox).SeenAt(wish.soul) : nullptr;
    auto soul = worn ? SoulOf(*worn) : nullptr;
    auto more = soul ? ConfigManager::Get<SoulAttributeFormulaCfgLoader>()->GetConfig(soul->FormulaID) : nullptr;
    if (!more || !Raise(p, *worn, soul->MaxLevel, soul->UpCapitalType, soul->UpgradeExp, more->UpgradeAddProp()))
      return p.Error(NotPossibleNow);
    // Raise changes level, properties and coins but not Exp, so the experience is brought up to
    // the new level here.
    CountExperience(*worn);
    p.Send(SoulRaised{wish.soul});
    Grow(p);
  });
  On<TrainSpirit>([](Player& p) {
    auto row = ConfigManager::Get<PropspiritCfgLoader>()->GetCfg();
    const int level = p.Get(prop::spipro_lvl);
    const int cost = row ? int(std::lrint(FormulaParserManager::CalcFormula({{"Level", float(level)}}, row->Exp))) : 0;
    // Without a row the cost is 0, so this check covers a missing table row as well as a formula
    // without a price.
    if (cost < 1 || !Pay(p, {{BattleBreath, cost}})) return p.Error(NotPossibleNow);
    p.Set(prop::spipro_lvl, level + 1);
    Grow(p);
  });
}

}  // namespace sandbox
