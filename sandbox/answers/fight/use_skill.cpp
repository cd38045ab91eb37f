#include <algorithm>
#include <cmath>

#include "records/skills.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/heart_methods.h"
#include "tables/npcs.h"
#include "tables/tricks.h"

// Players use their skills: those of their style and of their bar, when nothing speaks against it.
namespace sandbox {
namespace {
enum Refusal {
  Fine = 0,
  Dead = 2,
  Controlled = 10,
  CoolingDown = 11,
  NoTarget = 13,
  NoEnergy = 20,
  Unknown = 21,
  Unbroken = 23,
  TooFar = 40
};
enum CoolDown { Category, Begin, End };
// How skills are used: aimed at a place; as long as the finger stays, and cooling down afterwards.
constexpr int AtPlace = 3, Held = 5;

bool Knows(Player& p, int skill) {
  auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(p.Int("Faction"));
  if (style && std::ranges::count(style->AttackList, skill)) return true;
  return std::ranges::count(SkillBar::Of(p)[0].skill, skill) > 0;
}

bool CoolsDown(Player& p, const SkillMainCfg& skill) {
  Records cooling = p.Record("cooldown_rec");
  const int row = cooling.Find(Category, skill.CoolDownCategory);
  return row >= 0 && cooling.Get(row, End).GetInt64() > p.world.Now() + 100;  // the client may be so much ahead
}
void BeginCoolDown(Player& p, const SkillMainCfg& skill, double later = 0) {
  if (skill.CoolDownTime <= 0) return;
  Records cooling = p.Record("cooldown_rec");
  const int64_t now = p.world.Now() + int64_t(later * 1000),
                end = now + std::lround(skill.CoolDownTime * (1 - FromMethods(p, "Rest")) * PaceOf(p));
  const int row = cooling.Find(Category, skill.CoolDownCategory);
  if (row < 0) cooling.Add({skill.CoolDownCategory, now, end});
  else {
    cooling.Set(row, Begin, now);
    cooling.Set(row, End, end);
  }
}

float ReachOf(const SkillMainCfg& skill, const Ref<SceneObject>& target) {
  constexpr float latitude = 2.5f;  // both have moved since the client looked
  auto row = target ? FindNpc(target->configId) : nullptr;
  return skill.ShapeX + (row ? row->CollideRadius : 0) + latitude;
}

Refusal WhatForbids(Player& p, const SkillMainCfg& skill, const Ref<SceneObject>& target) {
  constexpr int ForEnemies = 0;
  if (p.Int("Dead")) return Dead;
  if (!Knows(p, skill.ID)) return Unknown;
  if (IsStunned(p)) return Controlled;
  if (CoolsDown(p, skill)) return CoolingDown;
  if (p.Long("MP") < skill.ExpendMP) return NoEnergy;
  if (Ref<Cast> running = CastOf(p);
      running && skill.BreakLevel != 0 && !(skill.BreakLevel == 1 && running->CanBreak()))
    return Unbroken;
  if (skill.FightStyle != ForEnemies) return Fine;
  if (!target) return skill.NeedLock ? NoTarget : Fine;
  if (!IsEnemy(p, *target) || !CanBeHurt(*target)) return NoTarget;
  return skill.CheckDistance && glm::distance(p.at, target->at) > ReachOf(skill, target) ? TooFar : Fine;
}
}  // namespace

ANSWERS {
  When(ClockSetBack, [](Player& p) { p.Record("cooldown_rec").Clear(); });
  // The skill, how the player looks, where he stands; for some the place that it is aimed at.
  On(CLIENT_CUSTOMMSG_USE_SKILL, [](Player& p, Args a) {
    Ref<Scene> here = p.scene.Get();
    auto skills = ConfigManager::Get<SkillMainCfgLoader>();
    if (!here || !p.IsShown()) return;
    Ref<SceneObject> target = here->Find(p.Long("Target"));
    const Refusal refusal = skills->Has(a.Int(0)) ? WhatForbids(p, *skills->GetValue(a.Int(0)), target) : Unknown;
    if (refusal != Fine) return p.Send(SERVER_CUSTOMMSG_SKILL_ERROR, {p.id, a.Int(0), int(refusal)});

    auto point = [&](int first) { return Vec3(a.Real(first), a.Real(first + 1), a.Real(first + 2)); };
    constexpr float Near = 4, Far = 30;
    if (std::isfinite(a.Real(1))) p.orient = float(a.Real(1));
    if (glm::distance(point(2), p.at) < Near) p.at = point(2);
    const SkillMainCfg& skill = *skills->GetValue(a.Int(0));
    Cast::Aim aim{target};
    if (a.Count() > 7) {
      const float away = glm::distance(point(5), p.at);
      if (skill.SkillUseType == AtPlace && !(away <= ReachOf(skill, target)))
        return p.Send(SERVER_CUSTOMMSG_SKILL_ERROR, {p.id, skill.ID, int(TooFar)});
      if (away < Far) aim.point = point(5);
    }
    if (p.Int("MountFacadeState")) Ride(p, false);  // nobody fights from a mount
    if (!Cast::Begin(p, skill.ID, aim)) return p.Send(SERVER_CUSTOMMSG_SKILL_ERROR, {p.id, skill.ID, int(Unknown)});
    BeginCoolDown(p, skill, skill.SkillUseType == Held ? CastOf(p)->Length() : 0);
    if (skill.ExpendMP > 0) p.Add("MP", -skill.ExpendMP);
  });
  On(CLIENT_CUSTOMMSG_BREAK_SKILL, [](Player& p, Args) {
    if (Ref<Cast> cast = CastOf(p); cast && cast->CanBreak()) cast->End();
  });
  On(CLIENT_CUSTOMMSG_STOP_HOLD, [](Player& p, Args) {
    if (!EndBuff(p, GuardBuff)) return;
    Ref<Cast> cast = CastOf(p);
    if (!cast) return;
    BeginCoolDown(p, *FindSkill(cast->skill));
    cast->End();
  });
  // Some skills turn with the stick for as long as they run: the direction, radians a second.
  On(CLIENT_CUSTOMMSG_SKILL_ROTATE, [](Player& p, Args a) {
    if (CastOf(p) && std::isfinite(a.Real(0)) && std::isfinite(a.Real(1))) p.Turn(float(a.Real(0)), float(a.Real(1)));
  });
}

}  // namespace sandbox
