#pragma once
#include "entity/base/effect_set.h"

// When an effect of a rule ends: by itself, with the current stage, or with the rule.
ENUM(EFFECT_DESTORY_TYPE, EFFECT_DESTORY_TYPE_NONE = 1, EFFECT_DESTORY_TYPE_FLOW, EFFECT_DESTORY_TYPE_RULE);

// Keeps the looping effects of active rules, such as skills and buffs. They end with the stage or the rule, and always
// with their entity or the scene.
class RuleEffects : public ManagerTemplate<RuleEffects> {
 public:
  static EffectSet& OfRule(int64_t host, int rule) { return Instance()->ruleEffects_[{host, rule}]; }
  static EffectSet& OfFlow(int64_t host, int rule) { return Instance()->flowEffects_[{host, rule}]; }
  static void AppendEffect(EFFECT_DESTORY_TYPE endedBy, int64_t host, int rule, Ref<EffectObject> effect);

  static void FlowFinishOfEffect(int64_t host, int rule) { End(Instance()->flowEffects_, {host, rule}); }
  static void RuleFinishOfEffect(int64_t host, int rule);  // also ends the effects of its current stage
  static void ClearEffect();
  static int Count();  // how many rules have effects

 private:
  using Key = std::pair<int64_t, int>;  // entity and rule
  using Table = std::map<Key, EffectSet>;
  static void End(Table& table, Key key);
  void InitManager() override;
  void OnExitScene(GameEventTypes, QuickVarList&) { ClearEffect(); }
  void OnEntityDestroy(GameEventTypes, QuickVarList& args);
  Table ruleEffects_, flowEffects_;
};
