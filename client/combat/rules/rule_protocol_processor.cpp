/*
 * Unpacks the server's messages about rules and hands their contents to the code that shows them.
 * OnRuleMessageProcessor reads the head, the values, the host's codes, the shared codes and then
 * the targets. RunCode sends a code either to a node of the rule or to OnRuleCustom, which serves
 * the bullets and leaves the rest of the skill's course to OnSkillCustom. Reads go by position, so
 * a branch that takes too few or too many values spoils everything after it.
 */
#include "combat/rules/rule_protocol_processor.h"

#include "combat/requests/skill_delay_record.h"
#include "combat/rules/rule_flows.h"
#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/skills/rule_effects.h"
#include "net/hearing.h"
#include "net/network_manager.h"
#include "records/events.h"

REGISTER(RuleProtocolProcessor);

void RuleProtocolProcessor::InitManager() {
  using Self = RuleProtocolProcessor;
  // Registers the whole range, both ends included. A number in it that OnSkillCustom doesn't know
  // ends in its error log.
  for (int message = int(SERVER_CUSTOMMSG_RULE_HEAD_BEGINE); message <= int(SERVER_CUSTOMMSG_RULE_SEND); ++message)
    NetworkManager::RegisterServerCustom(Message(message), {this, &Self::OnRuleMessageProcessor});
  Listen<SkillRefused>({this, &Self::OnSkillRefused});
  Listen<TellPlayer>({this, &Self::OnTellPlayer});
  Listen<BulletGone>({this, &Self::OnBulletGone});
  Listen<RunStep>({this, &Self::OnRunStep});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &Self::OnExitScene});
}

Ref<BaseEntity> RuleProtocolProcessor::GetEntity(int64_t id) {
  return NetObjectManager::IsClientObject(id) ? EntityManager::GetClientEntity(id) : EntityManager::GetEntity(id);
}

// ---- reading messages

static void ReadValues(QuickVarList& args, QuickVarList& values) {  // reads until an empty value
  // The empty value that closes the list is consumed but not added, so the next read starts at
  // what follows it.
  while (!args.IsEnd()) {
    const Variant& value = args.ReadNextVariant();
    if (value.IsEmpty()) return;
    values.Add(value);
  }
}
static void WarnOfMissing(int count, int rule) {
  if (count > 0) LogWarning(Format("a message of the rule {0} ends before {1} of its codes", {rule, count}));
}

void RuleProtocolProcessor::OnRuleMessageProcessor(Message message, QuickVarList& args) {
  Skill skill{args.ReadNextInt64(), 0};
  skill.rule = args.ReadNextInt32();
  // These flags tell which optional parts follow. They are read from left to right, as the
  // declaration is evaluated.
  const bool hasDetails = args.ReadNextBool(), hasCodes = args.ReadNextBool(), hasValues = args.ReadNextBool();
  const int codesOfHost = args.ReadNextInt32();
  PooledList values;
  if (hasValues) ReadValues(args, values);
  // The message itself is handled before its codes, so a skill has begun by the time the codes of
  // the same message run.
  OnSkillCustom(message, skill, values);
  RunCodes(codesOfHost, skill, skill.host, args, values);
  values->Clear();

  std::vector<int> codes;
  if (hasCodes && !args.IsEnd()) {
    int count = args.ReadNextInt32();
    // Stops at the end of the message even if more codes were announced. With 5 announced and 3
    // present, `count` stays at 2, the number in the warning.
    for (; count > 0 && !args.IsEnd(); --count) codes.push_back(args.ReadNextInt32());
    WarnOfMissing(count, skill.rule);
  }
  // The rest is one entry per target. Without details an entry is just an ID, which is read even
  // if there are no codes, so the loop still moves on.
  while (!args.IsEnd()) {
    if (hasDetails) HitTarget(skill, codes, args, values);
    else
      for (const int64_t target = args.ReadNextInt64(); int code : codes) RunCode(code, skill, target, values);
  }
}

void RuleProtocolProcessor::RunCodes(int count, Skill skill, int64_t target, QuickVarList& args, QuickVarList& values) {
  for (; count > 0 && !args.IsEnd(); --count) {
    const bool hasValues = args.ReadNextBool();
    const int code = args.ReadNextInt32();
    // Without this, a code that has no values would get those of the code before, and its node
    // wouldn't fall back to its own properties.
    values.Clear();
    if (hasValues) ReadValues(args, values);
    RunCode(code, skill, target, values);
  }
  WarnOfMissing(count, skill.rule);
}

// If the target has struck back, the target acts and the host is hit.
void RuleProtocolProcessor::HitTarget(
    Skill skill, const std::vector<int>& codes, QuickVarList& args, QuickVarList& values) {
  const int64_t target = args.ReadNextInt64();
  const bool reverse = args.ReadNextBool(), isHurt = args.ReadNextBool(), hasCodes = args.ReadNextBool();
  // If host 7 strikes 9 and `reverse` is set, the attacker is 9 and the victim is 7.
  const int64_t attacker = reverse ? target : skill.host, victim = reverse ? skill.host : target;
  if (isHurt) {
    // These flags and the number after them are in the message only if `isHurt` is set, so they
    // may be read only here.
    const bool isVal = args.ReadNextBool(), isPar = args.ReadNextBool(), isCir = args.ReadNextBool();
    PooledList hurt{attacker, victim, isVal, isPar, isCir, args.ReadNextInt32()};
    GameEventManager::RaiseEvent(GameEventTypes::SkillDamage, hurt);
  }
  // The shared codes keep the skill's host and the target as they are. Only the target's own
  // codes, below, run with the roles swapped.
  for (int code : codes) RunCode(code, skill, target, values);
  if (hasCodes) RunCodes(args.ReadNextInt32(), {attacker, skill.rule}, victim, args, values);
}

// ---- running codes

void RuleProtocolProcessor::RunCode(int code, Skill skill, int64_t target, QuickVarList& values) {
  // The highest of 16 bits tells the two kinds of codes apart: 0x8005 is message 5, while 0x0005
  // is node 5 of the rule.
  constexpr int isMessage = 0x8000;
  if (code & isMessage) OnRuleCustom(Message(code & ~isMessage), skill, target, values);
  else OnRuleExecute(code, skill.host, skill.rule, target, values);
}

void RuleProtocolProcessor::OnRuleExecute(int execute, int64_t host, int rule, int64_t target, QuickVarList& values) {
  if (Ref<RuleCfg> node = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleExecute(rule, execute))
    node->RunningOnService(host, target, values);
  else LogError(Format("rule execute is error:{0} {1}", {rule, execute}));
}

void RuleProtocolProcessor::OnRuleCustom(Message code, Skill skill, int64_t target, QuickVarList& values) {
  switch (code) {
    case SERVER_CUSTOMMSG_SKILL_MISS:
    case SERVER_CUSTOMMSG_SKILL_DIZZ: {
      PooledList who{skill.host, target};
      return GameEventManager::RaiseEvent(
          code == SERVER_CUSTOMMSG_SKILL_MISS ? GameEventTypes::SkillMiss : GameEventTypes::SkillDizz, who);
    }
    // In the messages about bullets, `target` is the ID of the bullet and not of a character.
    case SERVER_CUSTOMMSG_BUTTLE_POSITION: return bullets_->FlyToPosition(target, skill.host, values);
    case SERVER_CUSTOMMSG_BUTTLE_TARGET: return bullets_->FlyToTarget(target, skill.host, values);
    case SERVER_CUSTOMMSG_BUTTLE_DONT_MOVE: return bullets_->Stand(target, skill.host, values);
    // The other messages concern only the host, so the target is dropped here.
    default: OnSkillCustom(code, skill, values);
  }
}

void RuleProtocolProcessor::OnSkillCustom(Message message, Skill skill, QuickVarList& values) {
  switch (message) {
    case SERVER_CUSTOMMSG_SKILL_BEGIN: return OnSkillBegin(skill, values);
    case SERVER_CUSTOMMSG_SKILL_END: return OnSkillEnd(skill);
    case SERVER_CUSTOMMSG_BUFFER_END:
    case SERVER_CUSTOMMSG_PASSIVE_END: return RuleEffects::RuleFinishOfEffect(skill.host, skill.rule);
    case SERVER_CUSTOMMSG_PASSIVE_BEGIN:
      return LogInfo(Format("passive skill begin, host : {0}, passiveConfigID : {1}, totalTime : {2}",
          {skill.host, skill.rule, values.ReadNextInt32()}));
    case SERVER_CUSTOMMSG_FLOW_ACTION:
    case SERVER_CUSTOMMSG_FLOW_LEAD:
    case SERVER_CUSTOMMSG_FLOW_RUSH: return RuleFlows::OnServerFlowHide(skill.host, skill.rule, values);
    case SERVER_CUSTOMMSG_FLOW_HIT: return RuleFlows::OnServerFlow(skill.host, skill.rule, values);
    case SERVER_CUSTOMMSG_FLOW_TIME: return RuleFlows::OnServerFlowTime(skill.host, skill.rule, values);
    // Needs no action of its own, since OnRuleMessageProcessor runs the codes that it carries. The
    // case keeps it out of the error below.
    case SERVER_CUSTOMMSG_RULE_SEND: return;
    default: {
      const std::string_view name = NameOf(message);
      LogError(
          Format("OnSkillCustom type error:{0}", {name.empty() ? Variant(int(message)) : Variant(std::string(name))}));
    }
  }
}

void RuleProtocolProcessor::OnSkillBegin(Skill skill, QuickVarList& values) {
  Ref<BaseEntity> host = GetEntity(skill.host);
  if (!host || !host->Ready()) return;
  const int milliseconds = values.ReadNextInt32();
  // Only the direction of the point is used. The host isn't moved to it.
  const float facing = values.ReadNextPoint().o.value_or(0);
  const bool keepsFacing = values.ReadNextInt32() >= 1;
  if (!keepsFacing) host->SetOrient(facing, true);
  host->StartSkill(skill.rule, milliseconds);
  if (host->IsMainPlayer()) SkillDelayRecord::CheckSkillStartDelay(skill.rule);
}

void RuleProtocolProcessor::OnSkillEnd(Skill skill) {
  // Done before the host is looked up, so the effects end even if the host is gone.
  RuleEffects::RuleFinishOfEffect(skill.host, skill.rule);
  Ref<BaseEntity> host = GetEntity(skill.host);
  if (!host) return;
  // A mismatch is only logged, and the host's current skill is stopped all the same.
  if (!host->BelongSkill(skill.rule))
    LogError(Format("skill stop warning: not belong skill   currentid:{0}  finish id:{1}  {2}",
        {host->CurrentSkillID(), skill.rule, host->IsDead()}));
  // A stage may have hidden the host, and no further stage will show it again.
  host->ShowBySkill();
  host->StopSkillAction();
  host->StopSkill();
  if (!host->IsMainPlayer()) return;
  if (Ref<PlayerEntity> player = host.As<PlayerEntity>(); player && player->HasSmart()) player->StopAutoMove();
  SkillDelayRecord::SkillStop(skill.rule);
}

// ---- other messages

static std::string_view TextOf(SkillRefused::Reason reason) {
  using enum SkillRefused::Reason;
  static const std::map<SkillRefused::Reason, std::string_view> texts{{Failed, "system_92002069"},
      {Fallen, "system_92002070"}, {Stunned, "system_92002071"}, {CoolingDown, "system_92002072"},
      {Busy, "system_92002073"}, {NoTarget, "system_92002074"}, {NoEnergy, "system_92002075"},
      {Unknown, "system_92002076"}, {NotHere, "system_92002077"}, {Unbroken, "system_92002078"},
      {TooFar, "system_92002079"}, {TooNear, "system_92002080"}, {WrongGround, "system_92002081"},
      {WrongHeight, "system_92002082"}, {OutOfReach, "system_92002083"}, {BesideReach, "system_92002084"},
      {NoReach, "system_92002085"}, {WhileHeld, "system_92002086"}, {OnlyPlayers, "system_92002087"},
      {NoPlayers, "system_92002088"}};
  // A reason without an entry gives an empty key instead of an error.
  auto found = texts.find(reason);
  return found == texts.end() ? "" : found->second;
}

void RuleProtocolProcessor::OnSkillRefused(const SkillRefused& refusal) {
  Ref<BaseEntity> entity = GetEntity(refusal.who);
  if (!entity || !entity->IsMainPlayer()) return;
  // Done for each refusal that concerns the main player, while the text below is shown only if the
  // refused skill belongs to the player.
  entity->ResetSkillTimeOut();
  if (!entity->BelongSkill(refusal.skill)) return;
  const std::string text = GameItemUtil::GetLanguage(TextOf(refusal.reason));
  if (!text.empty()) GameItemUtil::ShowSystemMessage(text);
}

void RuleProtocolProcessor::OnTellPlayer(const TellPlayer& words) {
  GameItemUtil::ShowSystemMessageByLanguage(words.key);
}

void RuleProtocolProcessor::OnRunStep(const RunStep& run) {
  Ref<BaseEntity> player = EntityManager::MainPlayer();
  if (!player) return LogError("主角未加载完毕");
  PooledList values;
  // Copied into a list of its own, because reading moves a position in the list and `run` is
  // const.
  values->AddList(run.values);
  // The player is both host and target. The step is the number of a node, so it skips RunCode and
  // its test for messages.
  OnRuleExecute(run.step, player->ID(), run.rule, player->ID(), values);
}
