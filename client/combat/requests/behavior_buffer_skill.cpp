/*
 * Turns a requested skill into a message to the server, one step in each frame. A subclass sets
 * the skill in OnEntry; then the steps check the target, begin, move into reach if needed and use
 * the skill. Each step chooses the next one through skillProgType_, and Step::None ends the
 * request. SendMSG is where the message leaves. Fighting back uses the same steps, but chooses its
 * skill anew at each beginning and can repeat until its target changes or dies.
 */
#include "combat/requests/behavior_buffer_skill.h"

#include "combat/requests/skill_delay_record.h"
#include "core/config/system_cfg.h"
#include "core/texts/language.h"
#include "entity/movement/wire_point.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "entity/skills/skill_reach.h"
#include "net/network_manager.h"
#include "records/fights.h"
#include "records/moving.h"
#include "records/skills.h"
#include "tables/skills.h"
#include "tables/tricks.h"
#include "ui/openings/messages.h"

void BehaviorBufferSkill::OnInit(Ref<PlayerEntity> owner) {
  BehaviorBufferBase::OnInit(owner);
  const std::string interval = ConfigManager::Get<GlobalCfgLoader>()->GetValue("NormalSkill", "Interval");
  // Without a setting, the present interval between normal attacks stays.
  if (!interval.empty()) skillInterval_ = ParseDouble(interval);
}
bool BehaviorBufferSkill::OnEntry(const QuickVarList& args) {
  // The object is used again for later requests, so the marks of the last one must go. Otherwise
  // it would not ask for a target again.
  hasRequestTarget_ = isStart_ = false;
  skillProgType_ = Step::CheckTarget;
  return BehaviorBufferBase::OnEntry(args);
}

void BehaviorBufferSkill::OnExecute() {
  if (!Owner) return UseComplete();
  // Only one step runs in each call. A step that leaves skillProgType_ unchanged is repeated in
  // the next frame.
  switch (skillProgType_) {
    case Step::None: return UseComplete();
    case Step::CheckTarget: return CheckTarget();
    case Step::Start: return SkillBegin();
    case Step::Moving: return SkillMoving();
    case Step::Rush: return SkillRush();
    case Step::UseSkill: return SkillUse();
    case Step::Wait: return SkillWait();
    case Step::End: return;
  }
}

// ---- target

// An attack on a target that isn't an enemy waits until the player selects another one.
void BehaviorBufferSkill::CheckTarget() {
  // Read again in each frame, so a target that the player selects in the meantime is noticed.
  targetEntity_ = EntityManager::GetEntity(Owner->netObject->Get(prop::Target));
  const Row<SkillMainCfg> row = FindSkill(skillConfigID_);
  // Only FightStyle 0 needs an enemy here. An unknown skill is treated in the same way, as there
  // is no row to exempt it.
  if ((row && row->FightStyle != 0) || RuleUtils::IsEnemy(Owner, targetEntity_)) {
    skillProgType_ = Step::Start;
    return;
  }
  // The new target is requested once. After that, this step only waits for an enemy to be
  // selected.
  if (hasRequestTarget_) return;
  // With no target at all it goes on at once, and SkillBegin looks for an enemy itself.
  if (!targetEntity_) skillProgType_ = Step::Start;
  hasRequestTarget_ = true;
  Owner->RequestSelectTarget(0, false);
}

// ---- start

bool BehaviorBufferSkill::CanUse() const {
  if (skillConfigID_ < 1 || Owner->SkillIsCoolDown(skillConfigID_)) return false;
  const Row<SkillMainCfg> row = FindSkill(skillConfigID_);
  if (!row) return false;
  constexpr int breaksAll = 0, breaksWhatMayBe = 1;
  // During another skill, level 0 may always begin, level 1 only if the running skill can be
  // broken, and other levels wait for its end.
  return !Owner->SkillVaild() || row->BreakLevel == breaksAll ||
      (row->BreakLevel == breaksWhatMayBe && Owner->CanBreakCurrentSkill());
}
bool BehaviorBufferSkill::IsInReach() const {
  return SkillReach::CheckSkillSphere(Owner, targetEntity_, skillConfigID_);
}

void BehaviorBufferSkill::SkillBegin() {
  if (!CanUse() || Owner->IsDefense()) return;  // it tries again in the next frame
  const Row<SkillMainCfg> row = FindSkill(skillConfigID_);
  Owner->StopMove();
  constexpr int forEnemies = 0, forFriends = 1, withoutTarget = 6;
  // A skill for friends isn't redirected to another target; without a friend as target the request
  // ends.
  if (row->FightStyle == forFriends && !RuleUtils::IsFriend(Owner, targetEntity_)) {
    skillProgType_ = Step::None;
    return;
  }
  // The search may find nobody. The target is then null, and the skill is handled below as one
  // without a target.
  if (row->FightStyle == forEnemies && !RuleUtils::IsEnemy(Owner, targetEntity_))
    targetEntity_ = EntityManager::GetEntity(Owner->UpdateAttackTarget(true));
  if (row->SkillStyle == withoutTarget) targetEntity_ = nullptr;
  // Set after the early returns, so an attempt that has to wait doesn't count as a start.
  isStart_ = true;
  if (targetEntity_) return Approach(*row);
  // Without a target, a skill that needs one ends with a message; others are used straight away.
  skillProgType_ = row->NeedLock == 1 ? Step::None : Step::UseSkill;
  if (row->NeedLock == 1) OpenPanel(Alert{.text = GameItemUtil::GetLanguage("system_91000012")}, UILAYER::HIGH);
}

void BehaviorBufferSkill::Approach(const SkillMainCfg& row) {
  const Vec3 at = targetEntity_->Position();
  if (IsInReach()) {
    // The height is taken out of the direction, so the character turns without tilting: from (0,
    // 0, 0) to (3, 2, 4) it faces (3, 0, 4).
    Owner->SetOrient((at - Owner->Position()) * Vec3(1, 0, 1), true);
    skillProgType_ = Step::UseSkill;
    return;
  }
  // Such a skill is used from where the player stands, even out of reach. Only with HasSmart does
  // the character walk to the target first.
  if (row.CheckDistance == 0 && !Owner->HasSmart()) {
    skillProgType_ = Step::UseSkill;
    return;
  }
  // Set before the movement starts, so the following frames check the reach in SkillMoving,
  // whether the character walks or rushes.
  skillProgType_ = Step::Moving;
  if (row.CheckDistance == 0) return Owner->StartAutoMove(at);
  const std::string key = Format("RushDistance_{0}", {Owner->netObject->Get(prop::RoleKey)});
  const double rushDistance = ParseDouble(ConfigManager::Get<GlobalCfgLoader>()->GetValue("SkillRush", key));
  // With a rush distance of 8, a target 10 away is walked to and one 6 away is rushed at. With
  // HasSmart the character always walks.
  if (Owner->HasSmart() || RuleUtils::GetEntityDistance(Owner, targetEntity_) > rushDistance) return Owner->MoveTo(at);
  SetMountState();
  Owner->RushTo(at);
}
void BehaviorBufferSkill::SetMountState() {
  if (Owner->netObject->Get(prop::MountFacadeState) >= 1) Send(RideMount{.rides = true});
}

void BehaviorBufferSkill::SkillMoving() {
  // The target may vanish on the way, and then the request ends without using the skill.
  if (!targetEntity_ || !targetEntity_->netObject) {
    skillProgType_ = Step::None;
  } else if (IsInReach()) {
    Owner->StopAutoMove();
    skillProgType_ = Step::UseSkill;
  } else if (!Owner->IsMoving() && !Owner->IsAutoMoving()) {
    // Only when both kinds of movement have stopped short of the target does it set out again,
    // towards the place where the target is now.
    Owner->StartAutoMove(targetEntity_->Position());
  }
}
void BehaviorBufferSkill::SkillRush() {
  if (!targetEntity_) {
    skillProgType_ = Step::None;
  } else if (IsInReach()) {
    Owner->StopMove();
    skillProgType_ = Step::UseSkill;
  } else if (!Owner->IsMoving()) {
    Owner->RushTo(targetEntity_->Position());
  }
}
void BehaviorBufferSkill::SkillWait() {
  // The time counts from enterTime, which is then renewed: a wait that starts at 10.0 goes back to
  // Step::Start from 10.15 on. The renewal also gives the next round a new time limit.
  if (FrameClock::Now() - enterTime < 0.15) return;
  skillProgType_ = Step::Start;
  enterTime = FrameClock::Now();
}

// ---- request to the server

void BehaviorBufferSkill::SendMSG(float orient, std::optional<Vec3> point) {
  Owner->RequestUseSkill(true);
  const auto spot = [](Vec3 place) { return SkillSpot{.x = place.x, .y = place.y, .z = place.z}; };
  // Brings a negative angle into the range of a full turn: -1.57 becomes about 4.71. One addition
  // is enough for angles down to minus one turn.
  AskForSkill wish{
      .skill = skillConfigID_, .orient = orient < 0 ? orient + 6.2831855f : orient, .at = spot(Owner->Position())};
  if (point) wish.aim = spot(*point);
  // Ends the request in the next frame, unless the caller sets another step afterwards, as
  // SkillUse does for a repeated fight.
  skillProgType_ = Step::None;
  Send(wish);
  SkillDelayRecord::RecordSkillRequest(skillConfigID_);
}

// ---- choice of the skill

int BehaviorBufferSkill::GetNormalAttackSkill() const {
  constexpr int shownAtCreation = 2000;
  const int style = Owner ? Owner->netObject->Get(prop::Faction) : shownAtCreation;
  // Without an Owner, style has the same value as a character without attacks, so this returns
  // before Owner is used. The result 0 means no skill, and CanUse refuses it.
  if (style == shownAtCreation || Owner->IsDefense()) return 0;
  const Row<TricksMainCfg> row = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
  if (!row || row->AttackList.empty()) return 0;
  const std::vector<int>& combo = row->AttackList;
  const PreviousSkill& previous = Owner->SkillPrevious();
  auto last = std::ranges::find(combo, previous.skillID);
  const bool goesOn = last != combo.end() && FrameClock::Now() - previous.skillTime < skillInterval_;
  // With the list 11, 12, 13 and a last skill of 12 within the interval, the next one is 13. After
  // 13, after a longer break or after a skill that isn't in the list, it begins again with 11.
  return goesOn && last + 1 != combo.end() ? last[1] : combo.front();
}

bool BehaviorBufferNormalSkill::OnEntry(const QuickVarList& args) {
  // Chosen once when the request enters, so the combo advances from one request to the next and
  // not within one.
  skillConfigID_ = GetNormalAttackSkill();
  return BehaviorBufferSkill::OnEntry(args);
}
bool BehaviorBufferSkillClick::OnEntry(const QuickVarList& args) {
  std::tie(skillConfigID_) = ArgumentsAs<int>(args);
  return BehaviorBufferSkill::OnEntry(args);
}
bool BehaviorBufferSkillAngle::OnEntry(const QuickVarList& args) {
  std::tie(skillConfigID_, angle_) = ArgumentsAs<int, float>(args);
  return BehaviorBufferSkill::OnEntry(args);
}
bool BehaviorBufferSkillPosition::OnEntry(const QuickVarList& args) {
  MivoPoint at;
  std::tie(skillConfigID_, angle_, at) = ArgumentsAs<int, float, MivoPoint>(args);
  position_ = WirePoint(at, 0);
  return BehaviorBufferSkill::OnEntry(args);
}

// ---- fighting back

void BehaviorBufferSkillRevenge::OnInit(Ref<PlayerEntity> owner) {
  BehaviorBufferSkill::OnInit(owner);
  const std::string listed = SystemValue("Automatic", "AutomaticElimination");
  // OnInit runs again whenever the main player is created, and the list would otherwise grow each
  // time.
  NoAutoSelectSkillID_.clear();
  if (!listed.empty())
    for (std::string_view skill : Split(listed, ',')) NoAutoSelectSkillID_.push_back(ParseInt(skill));
}

bool BehaviorBufferSkillRevenge::OnEntry(const QuickVarList& args) {
  BehaviorBufferSkill::OnEntry(args);
  if (args.Count() > 0) std::tie(loop_) = ArgumentsAs<bool>(args);
  target_ = Owner ? Owner->Target() : nullptr;
  if (!target_) return false;
  // Only a repeated fight watches its target. The watched object is kept apart from the target, so
  // that OnLeave unregisters from the same object.
  if (loop_)
    (watched_ = target_->netObject)
        ->RegisterPropertyChange({this, &BehaviorBufferSkillRevenge::NetObjectPropChangeCallback});
  return true;
}
void BehaviorBufferSkillRevenge::OnLeave() {
  BehaviorBufferSkill::OnLeave();
  if (watched_) watched_->UnregisterPropertyChange({this, &BehaviorBufferSkillRevenge::NetObjectPropChangeCallback});
  target_ = nullptr;
  watched_ = nullptr;
}
void BehaviorBufferSkillRevenge::NetObjectPropChangeCallback(
    Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
  // Any change of these two properties ends the fight, whatever the new value is.
  if (name == prop::Dead || name == prop::Target) Activate = false;
}

void BehaviorBufferSkillRevenge::SkillBegin() {
  // Set first, so that each early return below ends the request.
  skillProgType_ = Step::None;
  if (!target_ || !Owner->Target()) return;
  skillConfigID_ = AutoSelectSkill();
  // The normal attack fills in while no skill from the bar is ready.
  if (skillConfigID_ < 1) skillConfigID_ = GetNormalAttackSkill();
  if (skillConfigID_ < 1 || !RuleUtils::IsEnemy(Owner, EntityManager::GetEntity(Owner->netObject->Get(prop::Target))))
    return;
  // The base method returns without setting a step if the skill can't be used yet. With
  // Step::Start in place it is tried again in the next frame, and a skill is chosen anew.
  skillProgType_ = Step::Start;
  BehaviorBufferSkill::SkillBegin();
}

int BehaviorBufferSkillRevenge::AutoSelectSkill() const {
  if (Owner->IsDefense()) return 0;
  // The first suitable skill wins, so the order of the list is the order of preference. Skills
  // from the setting read in OnInit are left out.
  for (const int skill : SkillBar::ToChooseFrom(Owner->netObject))
    if (skill > 0 && !std::ranges::count(NoAutoSelectSkillID_, skill) && !Owner->SkillIsCoolDown(skill) &&
        RuleUtils::CheckSkillExpand(skill, Owner))
      return skill;
  return 0;
}

void BehaviorBufferSkillRevenge::SkillUse() {
  Ref<BaseEntity> aim = Owner->Target();
  // Aims at the place where the target is now, or at the player's own position if the target is
  // gone.
  SendMSG(Owner->Orient(), aim ? aim->Position() : Owner->Position());
  // Must follow SendMSG, which has just set the step that ends the request.
  if (loop_) Wait();
}
