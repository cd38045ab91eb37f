#include "sandbox/answers/fight/buffs.h"

#include <algorithm>

#include "records/buffs.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/world/world.h"

namespace sandbox {
namespace {

void Change(SceneObject& who, int buff, int sign) {
  Ref<RuleCfg> rule = FindRule(buff);
  if (!rule) return;
  for (auto& change : rule->RecursiveFindChildByExecute("exe_modify_property"))
    who.Set(change->GetProp("prop"), who.Real(change->GetProp("prop")) + sign * ParseDouble(change->GetProp("value")));
  if (IsStunning(buff)) who.Set("CantMove", int(sign > 0 || IsStunned(who)));
}

void Remove(SceneObject& who, int row) {
  const int buff = Buffs::Of(who)[row].buff;
  Buffs::Of(who).Remove(row);
  Change(who, buff, -1);
}

// A second of it; and its end, when that was not put off.
void Work(SceneObject& who, int slot) {
  constexpr double Beat = 1;
  const int row = Buffs::Of(who).IndexOf(slot);
  Ref<Scene> here = who.scene.Get();
  if (row < 0) return;
  const Buffs buff = Buffs::Of(who)[row];
  const double left = double(buff.start + buff.duration - who.world.Now()) / 1000;
  if (left <= 0.02 || !here) return Remove(who, row);
  here->After(std::min(left, Beat), {&who, [&who, slot](Scene&) {
    Ref<RuleCfg> rule = FindRule(Buffs::Find(who, slot).value_or(Buffs()).buff);
    if (const int health = rule ? ParseInt(rule->GetProp("Health")) : 0; health > 0) Gain(who, health);
    else if (health < 0 && CanBeHurt(who)) Lose(who, -health, nullptr);
    Work(who, slot);
  }});
}

bool TakesThePlaceOf(int buff, int before) {  // of a category only one works at a time
  Ref<RuleCfg> now = FindRule(buff), other = FindRule(before);
  return now && other && !now->GetProp("ReplaceCategory").empty() &&
      now->GetProp("ReplaceCategory") == other->GetProp("ReplaceCategory");
}
}  // namespace

bool IsStunning(int buff) {
  Ref<RuleCfg> rule = FindRule(buff);
  return rule && ParseBool(rule->GetProp("Stun"));
}
bool IsStunned(SceneObject& who) {
  for (const Buffs& own : Buffs::Of(who)) if (IsStunning(own.buff)) return true;
  return false;
}

void AddBuff(SceneObject& who, int buff, double seconds) {
  auto buffs = Buffs::Of(who);
  const auto duration = int64_t(seconds * 1000), now = who.world.Now();
  if (const int row = buffs.IndexOf(&Buffs::buff, buff); row >= 0) {
    buffs.Set(row, &Buffs::duration, duration);
    return buffs.Set(row, &Buffs::start, now);
  }
  for (int row = buffs.Count() - 1; row >= 0; --row)
    if (TakesThePlaceOf(buff, buffs[row].buff)) Remove(who, row);
  int slot = 1;
  while (buffs.Has(slot)) ++slot;
  buffs.Add({.slot = slot, .buff = buff, .duration = duration, .start = now});
  Change(who, buff, 1);
  if (IsStunning(buff)) if (Ref<Cast> cast = CastOf(who)) cast->End();
  Work(who, slot);
}

bool Has(SceneObject& who, int buff) { return Buffs::Has(who, &Buffs::buff, buff); }
bool EndBuff(SceneObject& who, int buff) {
  const int row = Buffs::Of(who).IndexOf(&Buffs::buff, buff);
  if (row >= 0) Remove(who, row);
  return row >= 0;
}
void ClearBuffs(SceneObject& who) {
  while (Buffs::Of(who).Count() > 0) Remove(who, 0);
}

ANSWERS {
  When(ClockSetBack, [](Player& p) {
    for (int row = 0; row < Buffs::Of(p).Count(); ++row)
      Buffs::Of(p).Set(row, &Buffs::start, std::min(Buffs::Of(p)[row].start, p.world.Now()));
  });
  Word(
      "buff ID SECONDS [SOMEBODY]: works on the player or on him; the buffs are in "
      "content/documents/rule/others.bundle/buffs.xml",
      [](Player& p, Args a) {
    if (!FindRule(a.Int(0))) throw std::runtime_error("there is no buff " + a.Text(0));
    AddBuff(a.Count() > 2 ? FindSomebody(p, a.Text(2)) : p, a.Int(0), a.Real(1));
  });
}

}  // namespace sandbox
