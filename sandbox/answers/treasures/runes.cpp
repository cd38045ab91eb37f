/*
 * Gives runes their first level and properties when they are made, raises those in the rune box
 * and dismantles those in the bag. Raising and salvage go through the shared functions of the
 * treasures, which get the rune's table values from here. The gains of the player come from the
 * runes in the box alone.
 */
#include "tables/runes.h"

#include "records/equipment.h"
#include "records/tasks.h"
#include "records/runes.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/treasures/treasures.h"
#include "sandbox/world/errors.h"

namespace sandbox {

// Runes: places for them open over time. Runes are raised with coins from other runes.

static Row<RuneMainCfg> RuneOf(const Item& thing) {
  return ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(thing.configId);
}
static Amounts RuneWorth(const Item& thing) {
  auto rune = RuneOf(thing);
  // An empty worth makes SalvagePlaces refuse the whole request.
  if (!rune || rune->DecomposeCapitalType < 1) return {};
  // Coins spent on raising come back in full: with 300 spent and a value of 50, a single rune
  // gives 350.
  return {{CapitalType(rune->DecomposeCapitalType),
      thing.Get(prop::UpgradeCoin) + int64_t(rune->DecomposeValue) * std::max(1, thing.Amount())}};
}

int OpenRunePlaces(Player& p) {
  // The caps are totals and are not added up. With tasks completed for 2 and for 4 places, 4 are
  // open, and without any of them 0.
  int open = 0;
  for (auto& [task, row] : ConfigManager::Get<MagicStampBoxCfgLoader>()->GetData())
    if (CompletedTasks::Has(p, task)) open = std::max(open, row.MsBoxCap);
  return open;
}

ANSWERS {
  constexpr int onPage = 17005, onMenu = 17015, function = 8;
  LightFor({onPage, onMenu}, function, PlacesToRaise<RuneOf, RuneBox>);
  LightFor({onPage, onMenu}, function, PlacesToFill<RuneBag, RuneBox>);
  When(Growing, [](Player& p, Gains& gains) {
    for (auto& [place, rune] : p.Bag(RuneBox).Items()) gains.Add(GainsOf(*rune));
  });
  When(ThingMade, [](Player&, Item& thing) {
    constexpr int stamped = 2100;
    auto rune = RuneOf(thing);
    // A rune that has properties already is left alone, as its level and properties would
    // otherwise fall back to the first ones.
    if (!rune || rune->Type != stamped || AddedProperties::Of(thing).Count() > 0) return;
    thing.Set(prop::Level, std::max(1, rune->Level));
    SetGains(thing, Unpack({rune->AddProp0, rune->AddProp1, rune->AddProp2, rune->AddProp3}));
  });
  On<RaiseRune>([](Player& p, const RaiseRune& wish) {
    Ref<Item> set = wish.bag == RuneBox ? p.Bag(RuneBox).SeenAt(wish.rune) : nullptr;
    auto rune = set ? RuneOf(*set) : nullptr;
    // Each lookup passes null on to the next, so the check of more covers a wrong bag, an empty
    // place and a missing row.
    auto more = rune ? ConfigManager::Get<RuneAttributeFormulaCfgLoader>()->GetConfig(rune->FormulaID) : nullptr;
    if (!more || !Raise(p, *set, rune->MaxLevel, rune->UpCapitalType, rune->UpgradeExp, more->UpgradeAddProp()))
      return p.Error(NotPossibleNow);
    p.Send(RuneRaised{wish.rune});
    Grow(p);
  });
  On<ResolveRunes>([](Player& p, const ResolveRunes& wish) {
    if (!SalvagePlaces(p, RuneBag, wish.things, RuneWorth)) return p.Error(NotPossibleNow);
    p.Send(RunesResolved());
  });
}

}  // namespace sandbox
