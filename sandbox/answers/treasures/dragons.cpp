/*
 * Keeps the player's dragons: gives them out, wakes them, raises them and adds their gains. A
 * dragon is a record with a level and an unlocked mark, and TellDragons creates the records once
 * the function is open. NextPrice decides for both waking and raising what is possible and what it
 * costs, and the red points use it as well. Whatever changes a dragon's level is followed by Grow,
 * which makes the strength count.
 */
#include "tables/dragons.h"

#include "records/dragons.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/treasures/treasures.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/functions.h"
#include "tables/items.h"
#include "tables/skills.h"

namespace sandbox {

// Dragons: they awaken one after the other and grow with scales. The first one is free.

// DragonCrystal: type of the items that turn into scales.
static constexpr int dragonsFunction = 27, dragonCrystal = 3100;
static void TellDragons(Player& p) {  // all dragons are shown from the start
  if (p.Get(prop::Level) < OpensAt(dragonsFunction)) return;
  const int before = Dragons::Of(p).Count();
  for (auto& [id, row] : ConfigManager::Get<DragonMainCfgLoader>()->GetData()) {
    if (Dragons::Has(p, id)) continue;
    // Counted anew for each row, so only the very first dragon of an empty list starts awake at
    // level 1. All others start asleep at level 0.
    const bool isFirst = Dragons::Of(p).Count() == 0;
    Dragons::Of(p).Put({.dragon = id, .level = isFirst, .unlocked = isFirst});
  }
  if (Dragons::Of(p).Count() > before) Grow(p);
}

// Returns the price to awaken a dragon, or to raise one that is awake. None if neither is possible.
static std::optional<Amounts> NextPrice(Player& p, const Dragons& own) {
  auto row = FindDragon(own.dragon);
  if (row && own.unlocked) {
    // The row of the present level holds the price of the next one. At the highest level there is
    // none.
    auto step =
        own.level < row->MaxLevel ? ConfigManager::Get<DragonPropLoader>()->GetConfig(row->ID, own.level) : nullptr;
    if (step) return Amounts{{CapitalType(step->UpCapitalType), step->Cost()}};
  } else if (row && row->openCondition.size() == 2 && row->itemId > 0 && row->needNum > 0) {
    // A sleeping dragon waits for another one: with a condition of {3, 10}, dragon 3 must have
    // reached level 10.
    const auto before = Dragons::Find(p, row->openCondition[0]);
    if (before && before->level >= row->openCondition[1]) return Amounts{{row->itemId, row->needNum}};
  }
  return {};
}

ANSWERS {
  constexpr int onPage = 16001, onMenu = 16011;
  LightFor({onPage, onMenu}, dragonsFunction, [](Player& p) {
    Parts dragons;
    for (const Dragons& own : Dragons::Of(p))
      if (auto price = NextPrice(p, own); price && CanPay(p, *price)) dragons.push_back(own.dragon);
    return dragons;
  });
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    for (auto& [id, row] : ConfigManager::Get<DragonMainCfgLoader>()->GetData())
      if (row.itemId == thing) need.Takes(dragonsFunction, Dragons::Find(p, id)->unlocked ? 0 : row.needNum);
    if (auto item = GameItemUtil::GetItemMainCfg(thing); item && item->Type == dragonCrystal)
      need.Takes(dragonsFunction, Need::Always);
  });
  When(LevelReached, [](Player& p, int level) {
    if (level == OpensAt(dragonsFunction)) TellDragons(p);
  });
  When(SceneEntered, TellDragons);  // an update may have added some
  When(Growing, [](Player& p, Gains& gains) {
    for (const Dragons& own : Dragons::Of(p)) {
      // Sleeping dragons add nothing, and neither do those without a row in the table.
      auto row = own.unlocked ? FindDragon(own.dragon) : nullptr;
      if (!row) continue;
      for (auto [type, value] : DragonGains(*row, own.level)) gains.Add(std::vector{PropInfo{type, float(value)}});
      // An entry is a pair of level and skill: {10, 501} adds skill 501 from level 10 on. Entries
      // of another size are skipped.
      for (auto& entry : row->skillList)
        if (auto gives = entry.size() == 2 && own.level >= entry[0]
                ? ConfigManager::Get<SkillUpdateCfgLoader>()->GetSkillUpdateCfg(entry[1], 1)
                : nullptr)
          gains.Add(gives->SkillProperty1, gives->SkillValue1);
    }
  });

  On<WakeDragon>([](Player& p, const WakeDragon& wish) {
    const auto own = Dragons::Find(p, wish.dragon);
    // An awake dragon is turned away here, since NextPrice would give the price for raising it,
    // and the record below would set it back to level 1.
    const auto price = own && !own->unlocked ? NextPrice(p, *own) : std::nullopt;
    if (!price || !Pay(p, *price)) return p.Error(NotPossibleNow);
    Dragons::Of(p).Put({.dragon = own->dragon, .level = 1, .unlocked = 1});
    Grow(p);
  });
  On<RaiseDragon>([](Player& p, const RaiseDragon& wish) {
    Dragons own = *Dragons::Find(p, wish.dragon);
    const auto price = own.unlocked ? NextPrice(p, own) : std::nullopt;
    if (!price || !Pay(p, *price)) return p.Error(NotPossibleNow);
    // Changes a copy, and only after the payment has worked. Put then stores it.
    ++own.level;
    Dragons::Of(p).Put(own);
    Grow(p);
  });
  On<ResolveCrystals>([](Player& p, const ResolveCrystals& wish) {
    if (!SalvageKinds(p, wish.crystals, dragonCrystal)) p.Error(NotPossibleNow);
  });
}

}  // namespace sandbox
