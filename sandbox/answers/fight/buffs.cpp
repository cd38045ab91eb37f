/*
 * Puts buffs on objects, keeps them running and takes their effects back at the end. AddBuff
 * stores a row, applies its changes and calls Work, which schedules itself again on the world's
 * clock until the time is up and Remove cleans up. Rows hold start, duration and strength, while
 * the timers live apart in WorkingBuffs, so a row can be without one. For a returning player, GoOn
 * must first shift the paused buffs, and only then may WorkAgain start the timers that are
 * lacking.
 */
#include "sandbox/answers/fight/buffs.h"

#include <algorithm>
#include <cmath>

#include "records/buffs.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/world/world.h"

namespace sandbox {
namespace {

// A sign of 1 applies the changes and -1 takes them back. Both calls need the same `buff` and
// `raised`, or the sums don't cancel out and the property stays altered.
void Change(SceneObject& who, const Buffs& buff, int sign) {
  Ref<RuleCfg> rule = FindRule(buff.buff);
  if (!rule) return;
  for (auto& change : rule->RecursiveFindChildByExecute("exe_modify_property")) {
    // `raised` is in hundredths: 25 gives 0.25. It counts only for nodes marked as raised; the
    // others keep their own value.
    const bool isRaised = buff.raised > 0 && ParseBool(change->GetProp("raised"));
    const double value = isRaised ? buff.raised / 100.0 : ParseDouble(change->GetProp("value"));
    who.Set(change->GetProp("prop"), who.Real(change->GetProp("prop")) + sign * value);
  }
  // When a stun ends, the target stays still if another stunning buff is left. That is why Remove
  // deletes the row before it comes here.
  if (IsStunning(buff.buff)) who.Set(prop::CantMove, int(sign > 0 || IsStunned(who)));
}

// A running buff that acts each second. It goes on by the world's clock, in any scene, until this object is destroyed.
struct Turns : Object {};
struct WorkingBuffs {
  using EndsWithServer = void;
  std::map<int, Ref<Turns>> turns;
};  // by slot

void Remove(SceneObject& who, int row) {
  // A copy, because the row is gone by the time its changes are taken back.
  const Buffs buff = Buffs::Of(who)[row];
  const double before = Total(who, "MaxHP");
  // Dropping the Turns object also drops the step that is still scheduled for this slot.
  who.State<WorkingBuffs>().turns.erase(buff.slot);
  Buffs::Of(who).Remove(row);
  Change(who, buff, -1);
  const auto most = int64_t(Total(who, "MaxHP"));  // health can't be above the maximum
  if (most < int64_t(before) && who.Get(prop::HP) > most) Lose(who, who.Get(prop::HP) - most, nullptr);
}

bool Stays(int buff) {  // true for buffs that the player has drunk, bought or gets from an item
  Ref<RuleCfg> rule = FindRule(buff);
  return rule && ParseBool(rule->GetProp("Stays"));
}
// Such buffs pause while the player is offline.
struct WaitingBuffs {
  FIELD(int64_t, since);
};  // of a player; 0: online
void Wait(Player& p, int64_t since) { p.State<WaitingBuffs>().since = since; }
void GoOn(Player& p) {
  // Reading the time also sets it to 0, so a second call shifts nothing.
  const int64_t since = std::exchange(p.State<WaitingBuffs>().since, 0);
  auto buffs = Buffs::Of(p);
  for (int row = 0; since > 0 && row < buffs.Count(); ++row) {
    const Buffs buff = buffs[row];
    if (!Stays(buff.buff)) continue;
    // Moves the start by the length of the absence. A buff of 60 seconds begun at 100, with the
    // player away from 110 to 500, now starts at 490 and has 50 seconds left.
    buffs.Set(row, &Buffs::start, buff.start + std::max<int64_t>(0, p.world.Now() - since));
    // Work left this entry behind when it paused. WorkAgain would take the slot for a running one
    // and skip it.
    p.State<WorkingBuffs>().turns.erase(buff.slot);
  }
}
bool Waits(SceneObject& who, int buff) {
  auto* p = dynamic_cast<Player*>(&who);
  return p && p->State<WaitingBuffs>().since > 0 && Stays(buff);
}

int HealthOf(int buff) {  // health that the buff adds or takes each second
  Ref<RuleCfg> rule = FindRule(buff);
  return rule ? rule->Int("Health") : 0;
}

// Takes a slot and not a row, because rows move up when an earlier buff is removed.
void Work(SceneObject& who, int slot) {
  constexpr double each = 1;
  const int row = Buffs::Of(who).IndexOf(slot);
  const Buffs buff = Buffs::Of(who)[row];
  if (Waits(who, buff.buff)) return;
  const double left = double(buff.start + buff.duration - who.world.Now()) / 1000;
  // A rest of 20 milliseconds or less counts as over, so no tiny extra step is scheduled.
  if (left <= 0.02) return Remove(who, row);
  const int health = HealthOf(buff.buff);
  Ref<Turns>& turns = who.State<WorkingBuffs>().turns[slot];
  if (!turns) turns = New<Turns>();
  // With health it wakes each second, otherwise just once at the end. Health follows the call of
  // Work, so the last step counts too: 3 seconds of Health 10 give 30.
  who.world.After(health ? std::min(left, each) : left, {turns.get(), [=, &who] {
    Work(who, slot);
    if (health > 0) Gain(who, health);
    else if (health < 0 && who.scene && CanBeHurt(who)) Lose(who, -health, nullptr);
  }});
}

}  // namespace

bool TakesThePlaceOf(int buff, int before) {
  Ref<RuleCfg> now = FindRule(buff), other = FindRule(before);
  // Buffs without a category replace nothing; otherwise they would all push each other out.
  return now && other && !now->GetProp("ReplaceCategory").empty() &&
      now->GetProp("ReplaceCategory") == other->GetProp("ReplaceCategory");
}

bool IsStunning(int buff) {
  Ref<RuleCfg> rule = FindRule(buff);
  return rule && ParseBool(rule->GetProp("Stun"));
}
bool IsStunned(SceneObject& who) {
  for (const Buffs& own : Buffs::Of(who))
    if (IsStunning(own.buff)) return true;
  return false;
}

void AddBuff(SceneObject& who, int buff, double seconds, double raised) {
  auto buffs = Buffs::Of(who);
  const auto duration = int64_t(seconds * 1000), now = who.world.Now();
  const int hundredths = int(std::lround(raised * 100));
  // With another strength the old buff is removed first, so that its changes are taken back at the
  // strength they were made with.
  if (const int row = buffs.IndexOf(&Buffs::buff, buff); row >= 0 && buffs[row].raised != hundredths) Remove(who, row);
  else if (row >= 0) {
    // A shorter addition never cuts a buff: with 8 seconds left, adding 5 does nothing.
    if (buffs[row].start + buffs[row].duration >= now + duration) return;
    buffs.Set(row, &Buffs::duration, duration);
    // The running timer can stay, since Work reads the row again when it wakes and finds the later
    // end.
    return buffs.Set(row, &Buffs::start, now);
  }
  // Goes backwards, because Remove shifts the rows behind the removed one.
  for (int row = buffs.Count() - 1; row >= 0; --row)
    if (TakesThePlaceOf(buff, buffs[row].buff)) Remove(who, row);
  int slot = 1;
  while (buffs.Has(slot)) ++slot;
  const Buffs added{.slot = slot, .buff = buff, .duration = duration, .start = now, .raised = hundredths};
  buffs.Put(added);
  Change(who, added, 1);
  if (IsStunning(buff))
    if (Ref<Cast> cast = CastOf(who)) cast->End();
  // Starts the first timer. A buff with no duration is removed again right here.
  Work(who, slot);
}

bool Has(SceneObject& who, int buff) { return Buffs::Has(who, &Buffs::buff, buff); }
bool EndBuff(SceneObject& who, int buff) {
  const int row = Buffs::Of(who).IndexOf(&Buffs::buff, buff);
  if (row >= 0) Remove(who, row);
  return row >= 0;
}
void EndFightBuffs(SceneObject& who) {
  for (int row = Buffs::Of(who).Count() - 1; row >= 0; --row)
    if (!Stays(Buffs::Of(who)[row].buff)) Remove(who, row);
}

// After the clock was set back, a start in the future would make the buff last longer by that
// difference. It now begins at the present time instead. A `since` of 0 stays 0, so an online
// player isn't marked as away.
static void BeginNotLater(Player& p) {
  int64_t& since = p.State<WaitingBuffs>().since;
  since = std::min(since, p.world.Now());
  for (int row = 0; row < Buffs::Of(p).Count(); ++row)
    if (Buffs::Of(p)[row].start > p.world.Now()) Buffs::Of(p).Set(row, &Buffs::start, p.world.Now());
}

static void WorkAgain(Player& p) {
  // Slots are collected first, because Work can remove rows during the loop. Slots with a timer
  // are left out: a second chain of steps would count Health twice.
  std::vector<int> resting;
  for (const Buffs& buff : Buffs::Of(p))
    if (!p.State<WorkingBuffs>().turns.contains(buff.slot)) resting.push_back(buff.slot);
  for (int slot : resting) Work(p, slot);
}

ANSWERS {
  When(ClockSetBack, BeginNotLater);
  When(WentAway, [](Player& p) { Wait(p, p.world.Now()); });
  When(WasCutOff, Wait);
  When(SceneEntered, [](Player& p) {  // continues buffs after a lost connection or a restart of the server
    GoOn(p);
    BeginNotLater(p);
    WorkAgain(p);
  });
  When(Slept, [](Player& p, int64_t since) {
    if (p.State<WaitingBuffs>().since > 0) return;  // the player is still coming back
    // Marks the player as away since then and brings him back at once, so only buffs with Stays
    // are moved past the sleep.
    Wait(p, since);
    GoOn(p);
    WorkAgain(p);
  });
  Word(
      "buff ID SECONDS [SOMEBODY]: gives a buff to the player or to somebody else. Buffs are in "
      "content/documents/rule/others.bundle/buffs.xml",
      [](Player& p, Args a) {
    if (!FindRule(a.Int(0))) throw std::runtime_error("there is no buff " + a.Text(0));
    AddBuff(a.Count() > 2 ? FindSomebody(p, a.Text(2)) : p, a.Int(0), a.Real(1));
  });
}

}  // namespace sandbox
