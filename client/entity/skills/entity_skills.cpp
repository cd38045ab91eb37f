/*
 * Keeps the state of the one skill an entity is using and reacts to its start, stages and end.
 * StartSkill ends the old skill, stores the new one and shows its colour and effects;
 * NextSkillFlow advances the stage, and StopSkill undoes it all. UpdateSkill has to run every
 * frame, as it drops unanswered requests and ends overdue skills. Interrupting goes through the
 * server: BreakCurrentSkill only sends a message.
 */
#include "entity/skills/entity_skills.h"

#include "core/helpers/convert.h"
#include "entity/base/base_entity.h"
#include "entity/skills/fake_skill.h"
#include "entity/skills/rule_effects.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/fights.h"
#include "records/skills.h"
#include "tables/skills.h"

bool SkillTarget::CanBreak() const {
  // LockTime is a share of the total time: 0.6 of 1000 ms allows a break from 600 ms on. With 0 or
  // less, the skill must run its full time. `skillMain` is read unchecked, so a skill must be
  // active.
  return passTime() >= (skillMain->LockTime > 0 ? skillMain->LockTime : 1) * float(totalTime);
}

// ---- starting and ending a skill

void EntitySkills::StartSkill(int skill, int milliseconds) {
  ResetSkillTimeOut();
  // The old skill must end before its state is overwritten, or its colour and effects would stay.
  StopSkill();
  if (const int64_t target = netObject->Get(prop::Target); target > 0) lockedTarget_ = target;
  const Row<SkillMainCfg> row = FindSkill(skill);
  // The stage starts at -1, so the first NextSkillFlow makes it 0. A skill missing from the table
  // is stored as invalid, yet the events below are still raised.
  currentSkill_ = {bool(row), skill, -1, milliseconds, FrameClock::Now(), 1, row};
  skillPrevious_ = {skill, FrameClock::Now()};
  if (row) {
    if (!row->EntityColor.empty()) SetColor(skillEntityColor_ = GameConvert::ColorConvert(row->EntityColor, ','));
    if (!row->Effect.empty()) RuleEffects::OfRule(ID(), skill).Play(row->Effect, ',', this, Ref<Node>(node));
  }
  OnStartSkill();
  PooledList args{skill};
  GameEventManager::RaiseEvent(GameEventTypes::ReleaseSkill, args);
  if (IsMainPlayer()) GameEventManager::RaiseEvent(GameEventTypes::BeginSkill, args);
}

void EntitySkills::StopSkill() {
  if (SkillVaild()) {
    if (!DodgeFly) StopActionMove();
    // This also puts the stage's speed factor back to 1 while the skill still counts as active.
    NextSkillFlow(1);
    if (!currentSkill_.skillMain->EntityColor.empty()) UnsetColor(skillEntityColor_);
    RuleEffects::RuleFinishOfEffect(ID(), CurrentSkillID());
    OnEndSkill();
    if (IsMainPlayer()) {
      PooledList args{CurrentSkillID()};
      GameEventManager::RaiseEvent(GameEventTypes::EndSkill, args);
    }
  }
  // Cleared last, because the steps above need the skill's ID and row.
  currentSkill_ = {};
}

void EntitySkills::NextSkillFlow(float speed) {
  if (!SkillVaild()) return;
  ++currentSkill_.currentFlow;
  currentSkill_.skillScale = speed;
  RefreshSkillSpeed();
}

bool EntitySkills::BelongSkill(int skill) const { return CurrentSkillID() < 1 || CurrentSkillID() == skill; }

// The higher the attack speed, the faster the skill: up to 3.3 times its normal speed.
void EntitySkills::RefreshSkillSpeed() {
  auto value = [&](std::string_view name) { return netObject->GetPropFloat(name); };
  // An attack value of 0 keeps the normal speed. With 5000, the duration shrinks to 1 - 0.7 * 5000
  // / 10000 = 0.65, so the speed is about 1.54.
  const double attack = (value("AtkSpeed") + value("AtkSpeedAdd")) * (value("AtkSpeedMul") + 1);
  const double shortened = attack * -0.7 / (attack + 5000) + 1;
  SetSkillSpeed((SkillVaild() ? currentSkill_.skillScale : 1) * float(1 / shortened));
}

void EntitySkills::UpdateSkill() {
  if (requestUseSkill_ && (skillTimeOut_ += FrameClock::FrameTime()) > 1) ResetSkillTimeOut();
  // The server gets 2000 ms beyond the planned time: a skill of 1500 ms is ended here after 3500
  // ms.
  if (!SkillVaild() || currentSkill_.passTime() <= currentSkill_.totalTime + 2000) return;
  LogError(Format("skill not stop for timeout, skill:{0} name:{1}", {CurrentSkillID(), netObject->Get(prop::Name)}));
  StopSkillAction();
  StopSkill();  // an endless skill would keep the player from moving
}

// ---- interrupting a skill

bool EntitySkills::CanBreakCurrentSkill() const {
  // A pending request or a start less than half a second ago blocks breaking, even if no skill is
  // active.
  if (requestUseSkill_ || FrameClock::Now() - skillPrevious_.skillTime < 0.5) return false;
  return !SkillVaild() || currentSkill_.CanBreak();
}
void EntitySkills::BreakCurrentSkill() {
  if (SkillVaild()) Send(BreakOffSkill{});
}
bool EntitySkills::CanInputMove() {
  if (!SkillVaild() || currentSkill_.skillMain->CantMove <= 0) return EntityMovement::CanInputMove();
  // Moving stays refused in this call even when the break is sent, since the skill is active until
  // StopSkill runs.
  if (CanBreakCurrentSkill()) BreakCurrentSkill();
  return false;
}

bool EntitySkills::SkillIsCoolDown(int skill) {
  const Row<SkillMainCfg> row = FindSkill(skill);
  if (!row) return false;
  const int64_t now = ServerTimeManager::GetServerTime();
  for (const CoolDowns& its : CoolDowns::Of(netObject)) {
    // The shared cooldown counts too, unless the skill's NoPubCoolDown is 1 or more.
    const bool isMeant =
        its.category == row->CoolDownCategory || (its.category == CoolDowns::OfAll && row->NoPubCoolDown < 1);
    if (isMeant && its.end > now) return true;
  }
  return false;
}

// ---- skills that only this client plays

void EntitySkills::PlayFakeSkill(int rule) {
  // A fake skill that is still running is kept, and the new request is dropped.
  if (!fakeSkill_ || fakeSkill_->IsOver()) fakeSkill_ = FakeSkill::Play(Self(), rule);
}
void EntitySkills::StopCurrentFakeSkill() {
  if (fakeSkill_) fakeSkill_->Stop();
}
