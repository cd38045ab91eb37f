#pragma once
#include "core/game_event_manager.h"
#include "tables/rules.h"

// A rule whose stages an entity plays without the server. It is over when the rule says so.
class FakeSkill : public Object {
 public:
  static Ref<FakeSkill> Play(Ref<BaseEntity> host, int rule);  // none, and a line in the log, without such a rule
  void Stop();
  bool IsOver() const { return !rule_; }
  ~FakeSkill() override { End(); }

 private:
  void End();
  void OnRuleComplete(GameEventTypes, QuickVarList& args);
  Ref<BaseEntity> host_;
  Ref<RuleCfg> rule_;
  Ref<RuleArgs> args_ = New<RuleArgs>();
};
