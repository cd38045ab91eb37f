/*
 * Files effects under their entity and rule in two tables, one for whole rules and one for their
 * current stages. Finishing a rule, destroying an entity or leaving the scene takes out the
 * matching entries and stops their effects at once.
 */
#include "entity/skills/rule_effects.h"

#include "entity/base/entity_body.h"

REGISTER(RuleEffects);

void RuleEffects::AppendEffect(EFFECT_DESTORY_TYPE endedBy, int64_t host, int rule, Ref<EffectObject> effect) {
  if (!effect) return;
  // An effect that ends by itself isn't stored.
  if (endedBy == EFFECT_DESTORY_TYPE::EFFECT_DESTORY_TYPE_RULE) OfRule(host, rule).Add(std::move(effect));
  else if (endedBy == EFFECT_DESTORY_TYPE::EFFECT_DESTORY_TYPE_FLOW) OfFlow(host, rule).Add(std::move(effect));
}

void RuleEffects::End(Table& table, Key key) {
  // The entry leaves the table before its effects stop; an unknown key does nothing.
  if (auto ended = table.extract(key)) ended.mapped().StopImmediate();
}
void RuleEffects::RuleFinishOfEffect(int64_t host, int rule) {
  End(Instance()->ruleEffects_, {host, rule});
  FlowFinishOfEffect(host, rule);
}
void RuleEffects::ClearEffect() {
  for (Table* table : {&Instance()->ruleEffects_, &Instance()->flowEffects_})
    for (auto& [key, effects] : std::exchange(*table, {})) effects.StopImmediate();
}
int RuleEffects::Count() { return int(Instance()->ruleEffects_.size() + Instance()->flowEffects_.size()); }

void RuleEffects::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &RuleEffects::OnExitScene});
  GameEventManager::RegisterEvent(GameEventTypes::EntityDestroy, {this, &RuleEffects::OnEntityDestroy});
}
void RuleEffects::OnEntityDestroy(GameEventTypes, QuickVarList& args) {
  const auto [host] = ArgumentsAs<Ref<EntityBody>>(args);
  if (!host) return;
  // Keys sort by entity first, so starting at the smallest rule number visits just this entity's
  // entries.
  for (Table* table : {&ruleEffects_, &flowEffects_})
    for (auto at = table->lower_bound({host->ID(), INT_MIN}); at != table->end() && at->first.first == host->ID();
        at = table->erase(at))
      at->second.StopImmediate();
}
