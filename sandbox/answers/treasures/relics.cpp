/*
 * Keeps the relics as a list of records in the order of their table and raises them with
 * experience. Before the first one wakes, the wheel fills god_initexp; Wake then creates the
 * records, and from there on the wheel feeds the first relic through RelicLearns. The other relics
 * get experience there too, but from dust. The Growing handler reads the records again whenever
 * the gains are added up, which is why changes to them are followed by Grow.
 */
#include "properties/relics.h"
#include "tables/relics.h"

#include "records/relics.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/skills.h"

namespace sandbox {

// Relics: they awaken one after the other. For the first one the player stops a wheel, three times a day. Another wheel
// raises it.

namespace {
constexpr int relicsOpen = 26, turns = 3, lampWakesAt = 5;
// Indexes count from 0. The null past the end is what stops the loops over all relics below.
Row<GodThingsMainCfg> RelicAt(int index) {
  const auto relics = ConfigManager::Get<GodThingsMainCfgLoader>()->GetList();
  return index >= 0 && index < int(relics.size()) ? relics[size_t(index)] : nullptr;
}
// The index must be one that RelicAt knows, since the row is used without a check.
void RelicLearns(Player& p, int index, int experience) {
  auto row = RelicAt(index);
  Relics relic = Relics::Of(p)[index];
  relic.exp += experience;
  auto levels = ConfigManager::Get<GodThingsPropCfgLoader>();
  auto level = levels->GetConfig(row->FormulaID, relic.level);
  // The row of a level holds the experience for leaving it. With 12 gained, 5 needed at level 1
  // and 6 at level 2, the relic reaches level 3 and keeps 1.
  while (level && relic.level < row->MaxLevel && relic.exp >= level->Exp) {
    relic.exp -= level->Exp;
    level = levels->GetConfig(row->FormulaID, ++relic.level);
  }
  if (level) relic.skill = level->SkillLevel;
  Relics::Of(p).Set(index, relic);
  // The second relic has no request of its own to wake it: it wakes here once the first has
  // reached level 5, and the check of active keeps it from being set back to level 1 later.
  if (index == 0 && relic.level >= lampWakesAt && !Relics::Of(p)[1].active)
    Relics::Of(p).Set(1, {.active = 1, .level = 1});
  Grow(p);
}
constexpr int eachTime = 5;  // experience that one unit of dust gives
int64_t DustFor(const GodThingsMainCfg& row, const Relics& relic) {  // up to its highest level
  // Rounded up to whole units: with 3 gained and 10 and 20 needed, 27 are missing, and (27 + 4) /
  // 5 gives 6.
  int64_t missing = -relic.exp;
  for (int level = std::max(1, relic.level); level < row.MaxLevel; ++level)
    if (auto step = ConfigManager::Get<GodThingsPropCfgLoader>()->GetConfig(row.FormulaID, level)) missing += step->Exp;
  return std::max<int64_t>(0, missing + eachTime - 1) / eachTime;
}
constexpr int least = 35;  // percent that awaken the first relic
void Wake(Player& p, int experience) {
  // All three records must exist before RelicLearns runs, because it looks at the second one and
  // writes by index.
  Relics::Of(p).Add({.active = 1, .level = 1});
  for (int other = 0; other < 2; ++other) Relics::Of(p).Add({});
  RelicLearns(p, 0, experience);
}
}  // namespace

ANSWERS {
  When(SceneEntered, [](Player& p) {  // an update may have removed the highest levels
    // A level above MaxLevel stays as it is while the table still has a row for it.
    for (int index = 0; auto row = RelicAt(index); ++index)
      if (const int level = Relics::Of(p)[index].level;
          level > row->MaxLevel && !ConfigManager::Get<GodThingsPropCfgLoader>()->GetConfig(row->FormulaID, level)) {
        Relics::Of(p).Set(index, &Relics::level, row->MaxLevel);
        Grow(p);
      }
  });
  When(Growing, [](Player& p, Gains& gains) {
    for (int index = 0; index < Relics::Of(p).Count(); ++index) {
      const Relics relic = Relics::Of(p)[index];
      auto row = relic.active ? RelicAt(index) : nullptr;
      auto level = row ? ConfigManager::Get<GodThingsPropCfgLoader>()->GetConfig(row->FormulaID, relic.level) : nullptr;
      if (!level) continue;
      gains.Add(level->Props());
      // god_wear counts from 1, the index from 0. The properties of each active relic count, but
      // the skill only for the one that is worn.
      auto gives = p.Get(prop::god_wear) == index + 1 && level->SkillLevel > 0
          ? ConfigManager::Get<SkillUpdateCfgLoader>()->GetSkillUpdateCfg(level->SkillID, level->SkillLevel)
          : nullptr;
      if (gives) gains.Add(gives->SkillProperty1, gives->SkillValue1);
    }
  });
  constexpr int function = 26;
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    for (int index = 0; auto row = RelicAt(index); ++index) {
      const Relics relic = index < Relics::Of(p).Count() ? Relics::Of(p)[index] : Relics();
      const bool wakes = row->unLockNum == thing, grows = ParseInt(row->ConsumeItem) == thing;
      if (wakes) need.Takes(function, relic.active ? 0 : row->unLockNum1);
      if (grows) need.Takes(function, DustFor(*row, relic));
      if (wakes && Relics::Of(p).Count() == 0) need.notYet = "relic_first_comes";
      if (grows && !relic.active) need.notYet = "relic_still_sleeps";
    }
  });
  When(LevelReached, [](Player& p, int level) {
    if (level == relicsOpen) p.Set(prop::god_count, turns);
  });
  When(NewDay, [](Player& p) {
    // The turns are set and not added, so unused ones don't pile up from day to day.
    if (p.Get(prop::Level) >= relicsOpen) p.Set(prop::god_count, turns);
  });

  On<StopRelicWheel>([](Player& p, const StopRelicWheel& wish) {
    enum { Waking = 1, Growing };
    const bool isAwake = Relics::Of(p).Count() > 0;
    const int value = ConfigManager::Get<GodThingsWheelCfgLoader>()->ValueAt(isAwake ? Growing : Waking, wish.angle);
    // Once the sleeping relic has 100 percent, the wheel is refused, so no turn is spent for
    // nothing.
    if (p.Get(prop::god_count) < 1 || value < 1 || (!isAwake && p.Get(prop::god_initexp) >= 100))
      return p.Error(NotPossibleNow);
    p.Add(prop::god_count, -1);
    p.Notice(isAwake ? "relic_learns" : "relic_stirs", {std::to_string(value)});
    // Progress stops at 100: with 90 and a value of 20 it becomes 100, not 110.
    if (isAwake) RelicLearns(p, 0, value);
    else p.Set(prop::god_initexp, std::min(100, p.Get(prop::god_initexp) + value));
  });
  On<WakeFirstRelic>([](Player& p) {
    if (Relics::Of(p).Count() > 0 || p.Get(prop::god_initexp) < least) return p.Error(NotPossibleNow);
    // A player who waits until 100 starts with 65 experience, which can already raise the new
    // relic.
    Wake(p, p.Get(prop::god_initexp) - least);  // more than that is kept as experience
  });
  Word("relic: awakens the first relic", [](Player& p, Args) {
    if (Relics::Of(p).Count() == 0) Wake(p, 0);
  });
  On<RaiseRelic>([](Player& p, const RaiseRelic& wish) {
    // Here the number is the index from 0. The first relic is refused, as it learns from the
    // wheel.
    auto row = wish.relic > 0 ? RelicAt(wish.relic) : nullptr;
    const Relics relic = Relics::Of(p)[wish.relic];
    if (!row || !relic.active || relic.level >= row->MaxLevel || row->ConsumeItem.empty() ||
        !Pay(p, {{ParseInt(row->ConsumeItem), 1}}))
      return p.Error(NotPossibleNow);
    RelicLearns(p, wish.relic, eachTime);
  });
  On<WakeThirdRelic>([](Player& p) {
    constexpr int third = 2;
    auto row = RelicAt(third);
    if (!row || Relics::Of(p).Count() <= third || Relics::Of(p)[third].active ||
        !Pay(p, {{row->unLockNum, row->unLockNum1}}))
      return p.Error(NotPossibleNow);
    Relics::Of(p).Set(third, {.active = 1, .level = 1});
    Grow(p);
  });
  On<WearRelic>([](Player& p, const WearRelic& wish) {
    // Here the number counts from 1, unlike in RaiseRelic, and is stored that way in god_wear.
    if (wish.relic < 1 || !Relics::Of(p)[wish.relic - 1].active) return p.Error(NotPossibleNow);
    p.Set(prop::god_wear, wish.relic);
    Grow(p);
  });
}

}  // namespace sandbox
