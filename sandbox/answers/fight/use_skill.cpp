#include <algorithm>
#include <cmath>

#include "records/fights.h"
#include "records/skills.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/heart_methods.h"
#include "tables/named.h"
#include "tables/npcs.h"
#include "tables/tricks.h"

// Players use the skills of their style and skill bar, if nothing forbids it.
namespace sandbox {
namespace {
// Ways to use a skill: aimed at a place, or active while the player holds the button. Those begin to cool down
// afterwards.
constexpr int AtPlace = 3, Held = 5;
constexpr int ForEnemies = 0;

bool Knows(Player& p, int skill) {
  auto style = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(p.Get(prop::Faction));
  if (style && std::ranges::count(style->AttackList, skill)) return true;
  return std::ranges::count(SkillBar::Of(p)[0].skill, skill) > 0;
}

bool CoolsDown(Player& p, const SkillMainCfg& skill) {
  constexpr int ahead = 100;  // milliseconds that the client may be ahead
  return CoolDowns::Find(p, skill.CoolDownCategory)->end > p.world.Now() + ahead;
}
void BeginCoolDown(Player& p, const SkillMainCfg& skill, double later = 0) {
  if (skill.CoolDownTime <= 0) return;
  const int64_t now = p.world.Now() + int64_t(later * 1000),
                end = now + std::lround(skill.CoolDownTime * (1 - FromMethods(p, "Rest")) * PaceOf(p));
  CoolDowns::Of(p).Put({.category = skill.CoolDownCategory, .start = now, .end = end});
}

float ReachOf(const SkillMainCfg& skill, const Ref<SceneObject>& target) {
  constexpr float latitude = 2.5f;  // metres, because both have moved since the client checked the distance
  auto row = target ? FindNpc(target->configId) : nullptr;
  return skill.ShapeX + (row ? row->CollideRadius : 0) + latitude;
}

SkillRefused::Reason WhatForbids(Player& p, const SkillMainCfg& skill, const Ref<SceneObject>& target) {
  using enum SkillRefused::Reason;
  if (p.Get(prop::Dead)) return Fallen;
  if (!Knows(p, skill.ID)) return Unknown;
  if (IsStunned(p)) return Stunned;
  if (CoolsDown(p, skill)) return CoolingDown;
  if (p.Get(prop::MP) < skill.ExpendMP) return NoEnergy;
  if (Ref<Cast> running = CastOf(p);
      running && skill.BreakLevel != 0 && !(skill.BreakLevel == 1 && running->CanBreak()))
    return Unbroken;
  if (skill.FightStyle != ForEnemies) return Nothing;
  if (!target) return skill.NeedLock ? NoTarget : Nothing;
  if (!IsEnemy(p, *target) || !CanBeHurt(*target)) return NoTarget;
  return skill.CheckDistance && glm::distance(p.at, target->at) > ReachOf(skill, target) ? TooFar : Nothing;
}

struct Foes {
  using EndsWithServer = void;
  int64_t last = 0;  // the target of the latest attack
  int64_t askedAt = 0;
};
// True if the target has just died, or the player was told a moment ago. Auto-fight keeps trying, so the message isn't
// repeated.
bool KnowsThatNobodyIsThere(Player& p, Scene& here) {
  constexpr int64_t moment = 10'000;
  Foes& foes = p.State<Foes>();
  const Ref<SceneObject> last = here.Find(foes.last);
  const bool hasJustFallen = std::exchange(foes.last, 0) != 0 && (!last || last->Get(prop::Dead));
  return p.world.Now() - std::exchange(foes.askedAt, p.world.Now()) < moment || hasJustFallen;
}
}  // namespace

ANSWERS {
  When(ClockSetBack, [](Player& p) { CoolDowns::Of(p).Clear(); });
  On<AskForSkill>([](Player& p, const AskForSkill& wish) {
    Ref<Scene> here = p.scene.Get();
    auto skills = ConfigManager::Get<SkillMainCfgLoader>();
    if (!here || !p.IsShown()) return;
    Ref<SceneObject> target = here->Find(p.Get(prop::Target));
    using enum SkillRefused::Reason;
    auto refuse = [&](SkillRefused::Reason reason) {
      p.Send(SkillRefused{.who = p.id, .skill = wish.skill, .reason = reason});
    };
    if (auto skill = FindSkill(wish.skill); skill && skill->FightStyle == ForEnemies && IsToBegin(*here))
      return refuse(Nothing);  // no message, because a countdown is shown
    const auto reason = skills->Has(wish.skill) ? WhatForbids(p, *skills->GetValue(wish.skill), target) : Unknown;
    const bool aimsAtNobody = !target || target->Get(prop::Dead) || FightsIn(*here).isTruce;
    if (reason == NoTarget && aimsAtNobody && KnowsThatNobodyIsThere(p, *here)) return refuse(Nothing);
    if (reason != Nothing) return refuse(reason);
    if (target) p.State<Foes>().last = target->id;

    auto point = [](const SkillSpot& spot) { return Vec3(spot.x, spot.y, spot.z); };
    constexpr float Near = 4, Far = 30;
    p.orient = float(wish.orient);
    if (glm::distance(point(wish.at), p.at) < Near) p.at = point(wish.at);
    const SkillMainCfg& skill = *skills->GetValue(wish.skill);
    Cast::Aim aim{target};
    if (wish.aim) {
      const float away = glm::distance(point(*wish.aim), p.at);
      if (skill.SkillUseType == AtPlace && !(away <= ReachOf(skill, target))) return refuse(TooFar);
      if (away < Far) aim.point = point(*wish.aim);
    }
    LetGo(p, MovementMode::Run);  // a player can't fight on a mount
    if (!Cast::Begin(p, skill.ID, aim)) return refuse(Unknown);
    BeginCoolDown(p, skill, skill.SkillUseType == Held ? CastOf(p)->Length() : 0);
    if (skill.ExpendMP > 0) p.Add(prop::MP, -skill.ExpendMP);
  });
  On<BreakOffSkill>([](Player& p) {
    if (Ref<Cast> cast = CastOf(p); cast && cast->CanBreak()) cast->End();
  });
  On<LowerGuard>([](Player& p) {
    if (!EndBuff(p, Named::OnGuard)) return;
    Ref<Cast> cast = CastOf(p);
    if (!cast) return;
    BeginCoolDown(p, *FindSkill(cast->skill));
    cast->End();
  });
  // Some skills turn with the joystick while they run.
  On<TurnWithSkill>([](Player& p, const TurnWithSkill& turn) {
    if (CastOf(p)) p.Turn(float(turn.orient), float(turn.speed));
  });
}

}  // namespace sandbox
