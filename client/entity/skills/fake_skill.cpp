/*
 * Runs a rule locally: Play enters it and listens for its completion event, which ends the
 * FakeSkill and raises ClientRuleEnd for the host.
 */
#include "entity/skills/fake_skill.h"

#include "entity/base/base_entity.h"

Ref<FakeSkill> FakeSkill::Play(Ref<BaseEntity> host, int rule) {
  Ref<RuleCfg> found = FindRule(rule);
  if (!found) return LogError("play fake skill error."), nullptr;
  Ref<FakeSkill> skill = New<FakeSkill>();
  skill->host_ = host;
  skill->rule_ = found;
  // Registered before OnEntry, so that a rule completing at once is still heard.
  GameEventManager::RegisterEvent(GameEventTypes::FakeRuleComplete, {skill.get(), &FakeSkill::OnRuleComplete});
  found->OnEntry(host, rule, skill->args_);
  return skill;
}

void FakeSkill::Stop() {
  if (rule_) rule_->OnLevel(host_, rule_->ID, args_);
}

void FakeSkill::End() {
  // Emptying `rule_` first makes a second call, as from the destructor, do nothing.
  if (std::exchange(rule_, nullptr))
    GameEventManager::UnregisterEvent(GameEventTypes::FakeRuleComplete, {this, &FakeSkill::OnRuleComplete});
}
void FakeSkill::OnRuleComplete(GameEventTypes, QuickVarList& args) {
  const auto [host, rule] = ArgumentsAs<Ref<BaseEntity>, int>(args);
  // The event reaches every listener, so other hosts and rules are filtered out.
  if (!rule_ || host != host_ || rule != rule_->ID) return;
  End();
  PooledList done{host_};
  GameEventManager::RaiseEvent(GameEventTypes::ClientRuleEnd, done);
}
