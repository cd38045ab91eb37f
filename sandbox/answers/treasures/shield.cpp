/*
 * Holds the shield's level and rank as player properties, each with its own experience, and its
 * skills as records by position. NeedForLevel and NeedForRank decide for the red point and for the
 * requests alike whether a step is possible. The Growing handler turns level, rank and skills into
 * gains, so every successful raise or lesson ends in Grow. Nothing is gained or collected from
 * monsters before the function opens.
 */
#include "properties/shield.h"
#include "tables/shield.h"

#include "records/shield.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/felled.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/treasures/treasures.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/functions.h"
#include "tables/items.h"
#include "tables/skills.h"

namespace sandbox {

// The shield: it gets experience from each monster that the player defeats, rises in rank with shield parts, and learns
// skills.

static constexpr int shieldFunction = 36, shieldPart = 3500;  // shieldPart: type of the items that raise its rank

// Returns the experience for the next level; 0 if there is none.
static int NeedForLevel(Player& p) {
  const int level = p.Get(prop::ShieldLevel);
  auto levels = ConfigManager::Get<ShieldLevelCfgLoader>();
  auto row = levels->GetCfg(level);
  // The next level must exist too. On the last one the result is 0, which the callers take as not
  // possible, however much experience there is.
  return row && levels->GetCfg(level + 1) ? row->NeedAt(level) : 0;
}
// The same for the next rank.
static int NeedForRank(Player& p) {
  auto ranks = ConfigManager::Get<ShieldRankCfgLoader>();
  auto row = ranks->GetCfg(p.Get(prop::ShieldRank));
  return row && ranks->GetNextCfg(p.Get(prop::ShieldRank)) ? row->Exp : 0;
}

ANSWERS {
  constexpr int onTab = 17007;
  LightFor(onTab, shieldFunction, [](Player& p) {
    Parts ways;
    // 1 stands for a level that can be raised and 2 for a rank, so both can be shown at once.
    if (const int need = NeedForLevel(p); need > 0 && p.Get(prop::ShieldExp) >= need) ways.push_back(1);
    if (const int need = NeedForRank(p); need > 0 && p.Get(prop::ShieldRankExp) >= need) ways.push_back(2);
    return ways;
  });
  When(SceneEntered, StayInTable<ShieldLevelCfgLoader, prop::ShieldLevel>);
  When(SceneEntered, StayInTable<ShieldRankCfgLoader, prop::ShieldRank>);
  When(Growing, [](Player& p, Gains& gains) {
    if (p.Get(prop::Level) < OpensAt(shieldFunction)) return;
    constexpr float whole = 10'000;
    auto level = ConfigManager::Get<ShieldLevelCfgLoader>()->GetCfg(p.Get(prop::ShieldLevel));
    auto rank = ConfigManager::Get<ShieldRankCfgLoader>()->GetCfg(p.Get(prop::ShieldRank));
    if (!level || !rank) return;
    // The rank strengthens the rate of the level, and the result is in parts of 10,000: a rate of
    // 0.05 with an addition of 0.2 gives 0.05 × 1.2 × 10,000 = 600.
    gains.Add(prop::DefMul, std::round(level->DefRate * (1 + rank->ShiledAdd) * whole));
    gains.Add(rank->props);
    for (const ShieldSkills& known : ShieldSkills::Of(p)) {
      auto levels = ConfigManager::Get<ShieldSkillCfgLoader>()->GetSkillListByPos(known.position);
      // Entry 0 of the list stands for a skill not learned yet, so the highest level is one less
      // than the size. This level is the skill's and hides the shield's row of the same name.
      const int level = levels ? std::min(known.level, int(levels->size()) - 1) : 0;  // an update may have removed some
      if (level < 1) continue;
      if (auto gives =
              ConfigManager::Get<SkillUpdateCfgLoader>()->GetSkillUpdateCfg((*levels)[size_t(level)].SkillID, level))
        gains.Add(gives->SkillProperty1, gives->SkillValue1);
    }
  });
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    if (auto item = GameItemUtil::GetItemMainCfg(thing); item && item->Type == shieldPart)
      need.Takes(shieldFunction, Need::Always);
    for (auto& [position, levels] : ConfigManager::Get<ShieldSkillCfgLoader>()->GetData())
      for (int level = 0; level + 1 < int(levels.size()); ++level)
        if (const ShieldSkillCfg& row = levels[size_t(level)]; row.ActiveItemID == thing) {
          // The row of a level holds the price for the step to the next one. At level 2 the rows 0
          // and 1 are paid, so they need nothing more, and row 2 is still open.
          const bool isLearned = level < ShieldSkills::Find(p, position)->level;
          need.Takes(shieldFunction, isLearned ? 0 : row.ActiveItemNum);
        }
  });
  When(LevelReached, [](Player& p, int level) {
    // Growing gives nothing below this level, so the gains must be added up anew at the moment the
    // shield opens.
    if (level == OpensAt(shieldFunction)) Grow(p);
  });
  When(BroughtDown, [](Player& p, SceneObject&, double) {
    if (p.Get(prop::Level) >= OpensAt(shieldFunction)) p.Add(prop::ShieldExp, 1);
  });

  On<RaiseShield>([](Player& p) {
    const int need = NeedForLevel(p);
    if (need < 1 || p.Get(prop::ShieldExp) < need) return p.Error(NotPossibleNow);
    // One request gives one level, and the rest is kept: with 130 gained and 100 needed, 30
    // remain. Both values are computed from the old ones and set in one call.
    p.Set({{"ShieldLevel", p.Get(prop::ShieldLevel) + 1}, {"ShieldExp", p.Get(prop::ShieldExp) - need}});
    Grow(p);
  });
  On<RaiseShieldRank>([](Player& p) {
    const int need = NeedForRank(p);
    if (need < 1 || p.Get(prop::ShieldRankExp) < need) return p.Error(NotPossibleNow);
    p.Set({{"ShieldRank", p.Get(prop::ShieldRank) + 1}, {"ShieldRankExp", p.Get(prop::ShieldRankExp) - need}});
    Grow(p);
  });
  On<ResolveShieldParts>([](Player& p, const ResolveShieldParts& wish) {
    if (!SalvageKinds(p, wish.parts, shieldPart)) p.Error(NotPossibleNow);
  });
  On<TeachShield>([](Player& p, const TeachShield& wish) {
    auto levels = ConfigManager::Get<ShieldSkillCfgLoader>()->GetSkillListByPos(wish.position);
    const int level = ShieldSkills::Find(p, wish.position)->level;
    // The last entry can't be taught from, since no level follows it.
    if (!levels || level + 1 >= int(levels->size())) return p.Error(NotPossibleNow);
    // The current level picks the row with the price, as in the offers above; the new level is
    // stored only after payment.
    const ShieldSkillCfg& row = (*levels)[size_t(level)];
    // The rank is checked before Pay, so a shield of too low a rank costs the player nothing.
    if (p.Get(prop::ShieldRank) < ShieldSkillCfgLoader::RankFor(*levels, level) ||
        !Pay(p, {{row.ActiveItemID, row.ActiveItemNum}}))
      return p.Error(NotPossibleNow);
    ShieldSkills::Of(p).Put({.position = wish.position, .level = level + 1});
    Grow(p);
  });
}

}  // namespace sandbox
