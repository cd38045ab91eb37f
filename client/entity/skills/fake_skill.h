#pragma once
#include "core/game_event_manager.h"
#include "tables/rules.h"

// Plays the stages of a rule without the server. The rule decides when it ends.
class FakeSkill : public Object {
 public:
  static Ref<FakeSkill> Play(Ref<BaseEntity> host, int rule);  // returns none, and logs it, if there is no such rule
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
