/*
 * Keeps a record of each named weapon for the player, with its open flag, level, experience and
 * packed properties, and answers the requests that change it. TellWeapons first puts closed
 * records, waking opens one, feeding raises it, and a third request chooses whose main skill
 * counts. Each successful change ends in Grow, and the Growing handler adds up what the open
 * weapons give. The red points and the offers of things only read the same records.
 */
#include "properties/god_weapons.h"
#include "tables/god_weapons.h"

#include "records/god_weapons.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/functions.h"
#include "tables/items.h"
#include "tables/skills.h"

namespace sandbox {

// Named weapons: players awaken and feed them, and learn their skills. One of them helps at a time.

static constexpr int weaponsFunction = 35;
static Row<FantasySkillCfg> NamedWeapon(int id) { return ConfigManager::Get<FantasySkillCfgLoader>()->GetInfoById(id); }
static void TellWeapons(Player& p) {  // all weapons are shown from the start
  if (p.Get(prop::Level) < OpensAt(weaponsFunction)) return;
  // Only a weapon without a record gets one, so calling this again at each scene doesn't reset a
  // weapon that was raised.
  for (auto& [id, row] : ConfigManager::Get<FantasySkillCfgLoader>()->GetData())
    if (!GodWeapons::Has(p, id)) GodWeapons::Of(p).Put({.weapon = id});
}

// How much food it needs up to its highest level.
static int64_t FoodFor(const FantasySkillCfg& row, const GodWeapons& own, int thing) {
  auto food = GameItemUtil::GetItemMainCfg(thing);
  // Experience gained so far counts against the need. With 30 gained, 100 needed and food worth
  // 50, 70 are missing, and (70 + 49) / 50 rounds up to 2.
  int64_t missing = -own.exp;
  // A closed weapon counts from level 1, because that is the level it wakes with.
  for (int level = std::max(1, own.level); level < row.MaxLevel; ++level) missing += row.Need(level);
  const int64_t each = food ? std::max(1, food->OfferExp) : 1;
  return std::max<int64_t>(0, missing + each - 1) / each;
}

static Parts WeaponsToRaise(Player& p) {
  Parts weapons;
  for (const GodWeapons& own : GodWeapons::Of(p)) {
    auto row = NamedWeapon(own.weapon);
    auto hasFood = [&](int food) { return CanPay(p, {{food, 1}}); };
    // An open weapon is listed while it is below its highest level and one of its foods is at
    // hand, a closed one as soon as its awakening can be paid.
    if (row &&
        (own.open ? own.level < row->MaxLevel && std::ranges::any_of(row->consumeItem, hasFood)
                  : CanPay(p, {{row->itemID, row->itemNum}})))
      weapons.push_back(own.weapon);
  }
  return weapons;
}

ANSWERS {
  constexpr int onTab = 17001, onWeapons = 17002;
  LightFor({onTab, onWeapons}, weaponsFunction, WeaponsToRaise);
  When(LevelReached, [](Player& p, int level) {
    if (level == OpensAt(weaponsFunction)) TellWeapons(p);
  });
  When(SceneEntered, TellWeapons);
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    for (auto& [id, row] : ConfigManager::Get<FantasySkillCfgLoader>()->GetData()) {
      const GodWeapons own = *GodWeapons::Find(p, id);
      if (row.itemID == thing) need.Takes(weaponsFunction, own.open ? 0 : row.itemNum);
      if (std::ranges::count(row.consumeItem, thing)) need.Takes(weaponsFunction, FoodFor(row, own, thing));
    }
  });
  When(Growing, [](Player& p, Gains& gains) {
    auto know = [&](int skill) {
      if (auto gives = ConfigManager::Get<SkillUpdateCfgLoader>()->GetSkillUpdateCfg(skill, 1))
        gains.Add(gives->SkillProperty1, gives->SkillValue1);
    };
    for (const GodWeapons& own : GodWeapons::Of(p)) {
      auto row = own.open ? NamedWeapon(own.weapon) : nullptr;
      if (!row) continue;
      gains.Add(std::vector<int64_t>(own.property.begin(), own.property.end()));
      for (auto [level, skill] : row->LevelSkills())
        if (own.level >= level) know(skill);
      // The skills in LevelSkills count for each open weapon that has reached their level, but the
      // main skill only for the weapon chosen in GodWeaponSkillID.
      if (p.Get(prop::GodWeaponSkillID) == row->Skill) know(row->Skill);
    }
  });
  On<WakeGodWeapon>([](Player& p, const WakeGodWeapon& wish) {
    auto row = NamedWeapon(wish.weapon);
    const auto own = GodWeapons::Find(p, wish.weapon);
    // Pay comes last, so that nothing is taken when an earlier condition already refuses the
    // request.
    if (!row || !own || own->open || !Pay(p, {{row->itemID, row->itemNum}})) return p.Error(NotPossibleNow);
    GodWeapons::Of(p).Put(
        {.weapon = row->ID, .open = 1, .level = 1, .property = {row->AddProp0, row->AddProp1, row->AddProp2}});
    p.Send(GodWeaponWoken{row->ID});
    Grow(p);
  });
  On<FeedGodWeapon>([](Player& p, const FeedGodWeapon& wish) {
    auto row = NamedWeapon(wish.weapon);
    GodWeapons own = *GodWeapons::Find(p, wish.weapon);
    auto food = GameItemUtil::GetItemMainCfg(wish.food);
    if (!row || !own.open || own.level >= row->MaxLevel || !food || !std::ranges::count(row->consumeItem, food->ID) ||
        !Pay(p, {{food->ID, 1}}))
      return p.Error(NotPossibleNow);
    own.exp += food->OfferExp;
    // One meal can give several levels, and what is left over stays in exp. The loop also ends
    // when the table gives no positive need, as it would otherwise climb for free.
    for (int need = row->Need(own.level); own.level < row->MaxLevel && need > 0 && own.exp >= need;
        need = row->Need(own.level)) {
      own.exp -= need;
      ++own.level;
      // The level is already the new one here, so GrowthAt gives the growth for the level just
      // reached. Each property holds type and value packed in one number, so it is unpacked,
      // increased and packed again.
      for (size_t i = 0; i < own.property.size(); ++i) {
        const PropInfo now{GameItemUtil::GetPropertyType(own.property[i]),
            float(GameItemUtil::GetPropertyValue(own.property[i]) +
                ConfigManager::Get<GodWeaponAttributeFormulaCfgLoader>()->GrowthAt(row->FormulaID, own.level, i))};
        own.property[i] = Pack(now);
      }
    }
    GodWeapons::Of(p).Put(own);
    p.Send(GodWeaponFed{row->ID});
    Grow(p);
  });
  On<UseGodWeaponSkill>([](Player& p, const UseGodWeaponSkill& wish) {
    for (const GodWeapons& own : GodWeapons::Of(p))
      if (auto row = own.open ? NamedWeapon(own.weapon) : nullptr; row && row->Skill == wish.skill) {
        p.Set(prop::GodWeaponSkillID, row->Skill);
        return Grow(p);
      }
    p.Error(NotPossibleNow);
  });
}

}  // namespace sandbox
