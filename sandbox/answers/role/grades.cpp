/*
 * Moves players along a chain of grades, in which each row names its successor in NextGradeID.
 * NextGrade finds the step, GradeToTake lights the red points for it, and TakeGrade charges for it
 * and calls Grow. Grow then raises Growing, where the handler here adds the properties of the new
 * grade.
 */
#include "records/role.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/honours.h"

namespace sandbox {

// Grades: players with enough power pay for the next one.

static Row<GradeMainCfg> FirstGrade() {
  const auto& grades = ConfigManager::Get<GradeMainCfgLoader>()->GetData();
  return grades.empty() ? nullptr : Row<GradeMainCfg>(&grades.front().row);
}
// A GradeID without a row leads to the first grade. At the end of the chain the result is null.
static Row<GradeMainCfg> NextGrade(Player& p) {
  auto grades = ConfigManager::Get<GradeMainCfgLoader>();
  auto grade = grades->GetConfig(p.Get(prop::GradeID));
  return grade ? grades->GetConfig(grade->NextGradeID) : FirstGrade();
}
static constexpr int gradesFrom = 100;  // level
static Parts GradeToTake(Player& p) {
  auto next = p.Get(prop::Level) >= gradesFrom ? NextGrade(p) : nullptr;
  const bool can = next && p.Get(prop::FightPower) >= next->GradeFightpower && CanPay(p, CostOf(next->GradeConsumeID));
  return can ? Parts{next->GradeID} : Parts{};
}

ANSWERS {
  constexpr int onHero = 13, onTab = 216, onButton = 218;
  LightFor({onHero, onTab, onButton}, 0, GradeToTake);
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    const int own = p.Get(prop::GradeID);
    // True up to and including the player's own grade, whose prices are already behind him. With
    // grade 3, the steps 1, 2 and 3 take 0 of the thing and grade 4 takes its count. Without a
    // grade, all steps are still ahead.
    bool isBehind = own > 0;
    for (auto grade = FirstGrade(); grade;
        grade = ConfigManager::Get<GradeMainCfgLoader>()->GetConfig(grade->NextGradeID)) {
      for (auto [each, count] : CostOf(grade->GradeConsumeID)) {
        if (each != thing) continue;
        need.Takes(0, isBehind ? 0 : count);
        if (p.Get(prop::Level) < gradesFrom) need.notYet = "event_active_80";
      }
      isBehind &= grade->GradeID != own;
    }
  });
  When(SceneEntered, StayInTable<GradeMainCfgLoader, prop::GradeID>);
  When(Growing, [](Player& p, Gains& gains) {
    if (auto grade = ConfigManager::Get<GradeMainCfgLoader>()->GetConfig(p.Get(prop::GradeID)))
      gains.AddGrade(grade->GradePropID);
  });
  On<TakeGrade>([](Player& p) {
    auto next = NextGrade(p);
    // Pay comes last, so nothing is taken if another condition fails.
    if (!next || p.Get(prop::FightPower) < next->GradeFightpower || !Pay(p, CostOf(next->GradeConsumeID)))
      return p.Error(NotPossibleNow);
    // Must be set before Grow, which reads GradeID to collect the gains.
    p.Set(prop::GradeID, next->GradeID);
    Grow(p);
  });
}

}  // namespace sandbox
