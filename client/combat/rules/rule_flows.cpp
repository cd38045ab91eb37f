/*
 * Plays the stages of a skill as the server announces them. The OnServerFlow functions read the
 * stage and its details, and its node fills in for a short message. OnServerFlow and
 * OnServerFlowHide go on to Play, which ends the effects of the stage before, starts the action,
 * moves the character and adds the new effects. OnServerFlowTime plays no action and only hides or
 * shows the character, stops its movement and advances the flow.
 */
#include "combat/rules/rule_flows.h"

#include "combat/requests/skill_delay_record.h"
#include "combat/rules/rule_protocol_processor.h"
#include "core/helpers/convert.h"

namespace RuleFlows {

// The node of a stage. If a message only names the stage, the other values are read from its node.
struct Stage {
  // The node can be null if the rule has no such stage. The text is then empty and there are no
  // effects.
  Stage(int rule, int execute) : node_(ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleExecute(rule, execute)) {}
  // Takes a value off the list, so call it once per message, after the stage and before the hiding
  // flag.
  int Action(QuickVarList& values) const { return values.IsEnd() ? ParseInt(Text("action")) : values.ReadNextInt32(); }
  bool Hides() const { return GameConvert::BoolConvert(Text("hide_entity")); }
  std::vector<int> Effects() const { return node_ ? node_->GetPropInts("effects", ';') : std::vector<int>(); }

 private:
  std::string Text(std::string_view key) const { return node_ ? node_->GetProp(key) : ""; }
  Ref<RuleCfg> node_;
};

static void Hide(BaseEntity& entity, bool hides) {
  if (hides) {
    entity.HideBySkill();
  } else {
    entity.ShowBySkill();
  }
}

// Reads the rest of a message, which says where the action moves the character.
static void Move(BaseEntity& entity, QuickVarList& values) {
  // Nothing left means that this stage doesn't move the character, so a movement from the stage
  // before must stop.
  if (values.IsEnd()) return entity.StopActionMove();
  const auto type = DISTANCE_TYPE(values.ReadNextInt32());
  const float actionDistance = values.ReadNextFloat();
  values.ReadNextFloat();  // skips the real distance, because the client measures it
  entity.StartActionMove("", type, actionDistance, values.ReadNextPoint(), false, false);
}

void FlowAction(int64_t host, int rule, int action, bool hides, float speed) {
  Ref<BaseEntity> entity = RuleProtocolProcessor::GetEntity(host);
  if (!entity) return;
  Hide(*entity, hides);
  // A hidden character plays no action, so its row isn't looked up. A negative action also plays
  // nothing.
  if (const int row = hides ? 0 : entity->SearchSkillIndex(rule, action); !hides && action >= 0) {
    if (row < 0)
      LogInfo(Format(
          "RuleProtocolProcesscor SkillID:{0},SkillIndex:{1},this ConfigID{2}", {rule, row, entity->ConfigID()}));
    entity->PlaySkillAction(row, action);
  }
  // The flow advances even if no action was played.
  entity->NextSkillFlow(speed);
}

void FlowEffect(int64_t host, int rule, const std::vector<int>& effects) {
  Ref<BaseEntity> entity = RuleProtocolProcessor::GetEntity(host);
  if (!entity) return;
  // IDs below 1 are skipped. Looping effects are filed as ending with the stage, so
  // FlowFinishOfEffect can find them when the next one starts.
  for (int id : effects)
    if (Ref<EffectObject> effect = id > 0 ? EffectManager::Play(id, entity, Ref<Node>(entity->node)) : nullptr;
        effect && effect->IsLoop())
      RuleEffects::AppendEffect(EFFECT_DESTORY_TYPE::EFFECT_DESTORY_TYPE_FLOW, host, rule, effect);
}

static void Play(int64_t host, int rule, const Stage& stage, int action, bool hides, QuickVarList& values) {
  // Must come before FlowEffect, which files the new effects under the same host and rule.
  RuleEffects::FlowFinishOfEffect(host, rule);
  FlowAction(host, rule, action, hides, 1);
  Ref<BaseEntity> entity = EntityManager::GetEntity(host);
  if (!entity) return;
  Move(*entity, values);
  FlowEffect(host, rule, stage.Effects());
  if (entity->IsMainPlayer()) SkillDelayRecord::CheckSkillFlow(rule);
}

void OnServerFlowHide(int64_t host, int rule, QuickVarList& values) {
  const Stage stage(rule, values.ReadNextInt32());
  // Noted before the action is read, because that read can reach the end of the list. A message
  // with only the stage takes both values from the node, and one that goes on with 3 and true
  // gives action 3 and hides the character.
  const bool fromMessage = !values.IsEnd();
  const int action = stage.Action(values);
  const bool hides = fromMessage ? values.ReadNextBool() : stage.Hides();
  Play(host, rule, stage, action, hides, values);
}

void OnServerFlow(int64_t host, int rule, QuickVarList& values) {
  const Stage stage(rule, values.ReadNextInt32());
  const int action = stage.Action(values);
  // Passing false also shows a character again that an earlier stage has hidden.
  if (EntityManager::GetEntity(host)) Play(host, rule, stage, action, false, values);
}

void OnServerFlowTime(int64_t host, int rule, QuickVarList& values) {
  const Stage stage(rule, values.ReadNextInt32());
  const bool hides = values.IsEnd() ? stage.Hides() : values.ReadNextBool();
  RuleEffects::FlowFinishOfEffect(host, rule);
  Ref<BaseEntity> entity = RuleProtocolProcessor::GetEntity(host);
  if (!entity) return;
  Hide(*entity, hides);
  entity->StopActionMove();
  entity->NextSkillFlow(1);
}

}  // namespace RuleFlows
