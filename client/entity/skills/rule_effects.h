#pragma once
#include "entity/base/effect_set.h"

// How long an effect of a rule stays: by itself, for this stage of the rule, or for all of it.
ENUM(EFFECT_DESTORY_TYPE, EFFECT_DESTORY_TYPE_NONE = 1, EFFECT_DESTORY_TYPE_FLOW, EFFECT_DESTORY_TYPE_RULE);

// Keeps the effects that loop for as long as a rule, such as a skill or a buff, runs on somebody. They end
// with its stage or with the rule, and all of them with their host or the scene.
class RuleEffects : public ManagerTemplate<RuleEffects> {
 public:
  static EffectSet& OfRule(int64_t host, int rule) { return Instance()->ruleEffects_[{host, rule}]; }
  static EffectSet& OfFlow(int64_t host, int rule) { return Instance()->flowEffects_[{host, rule}]; }
  static void AppendEffect(EFFECT_DESTORY_TYPE until, int64_t host, int rule, Ref<EffectObject> effect);

  static void FlowFinishOfEffect(int64_t host, int rule) { End(Instance()->flowEffects_, {host, rule}); }
  static void RuleFinishOfEffect(int64_t host, int rule);  // those of its stage too
  static void ClearEffect();
  static int Count();  // of the rules that have some

 private:
  using Key = std::pair<int64_t, int>;  // host and rule
  using Table = std::map<Key, EffectSet>;
  static void End(Table& table, Key key);
  void InitManager() override;
  void OnExitScene(GameEventTypes, QuickVarList&) { ClearEffect(); }
  void OnEntityDestroy(GameEventTypes, QuickVarList& args);
  Table ruleEffects_, flowEffects_;
};
