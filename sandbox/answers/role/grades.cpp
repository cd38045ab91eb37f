#include "sandbox/answers/answers.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/errors.h"
#include "tables/honours.h"

namespace sandbox {

// Grades: a strong player gives what the next one asks for, and has it.

ANSWERS {
  When(Growing, [](Player& p, Gains& gains) {
    if (auto grade = ConfigManager::Get<GradeMainCfgLoader>()->GetConfig(p.Int("GradeID")))
      gains.AddGrade(grade->GradePropID);
  });
  On(CLIENT_CUSTOMMSG_PROMOTE_GRADE, [](Player& p, Args) {
    auto grades = ConfigManager::Get<GradeMainCfgLoader>();
    auto grade = grades->GetConfig(p.Int("GradeID"));
    auto next = grade               ? grades->GetConfig(grade->NextGradeID)
        : grades->GetData().empty() ? nullptr
                                    : &grades->GetData().front().row;
    if (!next || p.Long("FightPower") < next->GradeFightpower || !Pay(p, CostOf(next->GradeConsumeID)))
      return p.Error(NotPossibleNow);
    p.Set("GradeID", next->GradeID);
    Grow(p);
  });
}

}  // namespace sandbox
