/*
 * Holds the one current request of the player and runs it in each frame. Use finds the object for
 * the requested kind, lets the old request leave and enters the new one. A request ends by setting
 * Activate to false, and the next update then clears it. The base class with its time limit, the
 * mount request and the checks that log the order of skills are here as well.
 */
#include "combat/requests/behavior_buffer_manager.h"

#include "combat/requests/behavior_buffer_skill.h"
#include "combat/requests/skill_delay_record.h"
#include "core/config/system_cfg.h"
#include "core/texts/language.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "records/moving.h"
#include "records/weddings.h"

REGISTER(BehaviorBufferManager);

using enum BehaviorBufferType;

void BehaviorBufferManager::InitManager() {
  // There is one object for each kind, and it serves all requests of that kind. Whatever a request
  // remembers must therefore be reset in OnEntry or OnLeave.
  kinds_ = {{BehaviorBufferTypeHorse, New<BehaviorBufferHorse>()},
      {BehaviorBufferTypeNormalSkill, New<BehaviorBufferNormalSkill>()},
      {BehaviorBufferTypeSkillClick, New<BehaviorBufferSkillClick>()},
      {BehaviorBufferTypeSkillAngle, New<BehaviorBufferSkillAngle>()},
      {BehaviorBufferTypeSkillPosition, New<BehaviorBufferSkillPosition>()},
      {BehaviorBufferTypeSkillRevenge, New<BehaviorBufferSkillRevenge>()}};
  GameEventManager::RegisterEvent(GameEventTypes::EntityCreated, {this, &BehaviorBufferManager::OnEntityCreated});
  const double time = ParseDouble(ConfigManager::Get<GlobalCfgLoader>()->GetValue("BehaviorBuffer", "CanBreakTime"));
  // A missing or zero setting keeps the default of 0.2 seconds.
  if (time > 0) canBreakTime_ = time;
}

void BehaviorBufferManager::OnEntityCreated(GameEventTypes, QuickVarList& args) {
  const auto [player] = ArgumentsAs<Ref<PlayerEntity>>(args);
  // Until the main player has been created, the requests have no Owner.
  if (player && player->IsMainPlayer())
    for (auto& [type, kind] : kinds_) kind->OnInit(player);
}

// ---- managing requests

bool BehaviorBufferManager::Use(BehaviorBufferType type, const QuickVarList& args) {
  auto found = kinds_.find(type);
  if (found == kinds_.end()) {
    LogError(Format("not find this behavior : {0}", {int(type)}));
    return false;
  }
  const Ref<BehaviorBufferBase> wanted = found->second;
  if (Ref<PlayerEntity> owner = wanted->Owner) {
    if (owner->IsContributioning()) {
      GameItemUtil::ShowSystemMessage("正在传功");
      return false;
    }
    if (IsOnWeddingRoad(owner->netObject)) return false;
  }
  // The arguments of the new request are dropped here: while a click for skill 3 is current, a
  // click for skill 5 returns true and skill 3 goes on.
  if (current_ == wanted) return true;
  // The old request has to leave first, as this is where it gives up its arguments and any
  // registrations.
  if (current_) current_->OnLeave();
  current_ = wanted;
  return wanted->OnEntry(args);
}
bool BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferType type, const PooledList& args) {
  return Instance()->Use(type, args);
}
void BehaviorBufferManager::UseBehaviorBuffer(QuickVarList& args) {
  const auto [type] = ArgumentsAs<BehaviorBufferType>(args);
  QuickVarList rest;
  // Starts at 1 because value 0 is the type; the request gets its own arguments counted from 0.
  for (int i = 1; i < args.Count(); ++i) rest.Add(args.GetVariant(i));
  Use(type, rest);
}
void BehaviorBufferManager::FightBack() { UseBehaviorBuffer(BehaviorBufferTypeSkillRevenge, {!BehaviorBuffer()}); }

bool BehaviorBufferManager::CanBreakCurrentBehavior() {
  Ref<BehaviorBufferBase> current = BehaviorBuffer();
  // With 0.2, a request entered at 10.0 can be broken once 10.2 has passed. Use doesn't ask this,
  // so it is up to the caller.
  return !current || FrameClock::Now() - current->enterTime > Instance()->canBreakTime_;
}
void BehaviorBufferManager::ClearCurrentBehavior() {
  // The member is emptied before OnLeave runs, so code called from there already sees no current
  // request.
  if (Ref<BehaviorBufferBase> current = std::exchange(Instance()->current_, nullptr)) current->OnLeave();
}

// ---- base class of requests

bool BehaviorBufferBase::OnEntry(const QuickVarList& args) {
  enterTime = FrameClock::Now();
  param_.Clear();
  param_.AddVarlist(args);
  return Activate = true;
}
void BehaviorBufferBase::OnUpdate() {
  // A finished request stays current until this next update, which removes it.
  if (!Activate) return BehaviorBufferManager::ClearCurrentBehavior();
  // The limit applies only until the request has begun. Entered at 10.0 and not begun at 10.9, it
  // is over 0.8 seconds and is given up.
  if (!HasBegun() && FrameClock::Now() - enterTime > allTime) Activate = false;
  else OnExecute();
}

void BehaviorBufferHorse::OnExecute() {
  // While a skill is running it does nothing and tries again in the next frame, until the time
  // limit ends it.
  if (!Owner || Owner->SkillVaild() || param_.Count() == 0) return;
  const auto [rides, more, text] = ArgumentsAs<bool, int, std::string>(param_);
  // The further values are sent only if both are there; with one or two arguments only the first
  // counts.
  if (param_.Count() < 3) Send(RideMount{.rides = rides});
  else Send(RideMount{.rides = rides, .more = more, .text = text});
  UseComplete();
}

// ---- log of delays

void SkillDelayRecord::CheckSkillStartDelay(int skill) {
  if (skill == configID) ResetArgs();
  else configID = skill;
  configID2 = skill;
}
void SkillDelayRecord::SkillStop(int skill) {
  // A stop for another skill is only logged; the record is cleared all the same.
  if (skill != configID2) LogWarning(Format("stop skill error: {0}  {1}", {configID2, skill}));
  configID2 = 0;
}
void SkillDelayRecord::CheckSkillFlow(int skill) {
  // The new skill is stored even if it differs, so a change from 3 to 5 is logged once and a
  // following 5 is accepted.
  if (std::exchange(configID2, skill) != skill) LogWarning(Format("check skill flow error: {0}", {skill}));
}
