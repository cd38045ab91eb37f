#pragma once
#include <map>

#include "effects/effect_manager.h"
#include "net/subscriptions.h"
#include "platform/physics/collider.h"
#include "tables/rules.h"

// A place of the scene where something happens when the player enters: a sphere around a node of an event's rule, with
// an effect. Register each kind under the name of the element: REGISTER_AS(OpSpringTrigger, "op_spring").
class TriggerBase : public Component, public TriggerReceiver {
 public:
  using Family = TriggerBase;
  void InitTrigger(Ref<RuleCfg> event, Ref<RuleCfg> execute, const RecordRow& row);
  int64_t Key() const { return args_.empty() ? 0 : args_[0].GetInt64(); }

 protected:
  virtual void OnTriggerDestroy();
  virtual Ref<SphereCollider> InitCollider();
  virtual void InitEffect();
  virtual float GetRadius() const { return exeRuleCfg_ ? float(ParseDouble(exeRuleCfg_->GetProp("range"))) : 1; }
  virtual int GetEffect() const { return exeRuleCfg_ ? exeRuleCfg_->Int("effect") : -1; }
  virtual void OnPlayerEnter() {}
  virtual void OnPlayerExit() {}

  Ref<RuleCfg> eventRuleCfg_, exeRuleCfg_;
  RecordRow args_;  // the row of the scene's record
  Ref<SphereCollider> exeCollider_;
  Ref<EffectObject> effectObject_;

 private:
  void OnDestroy() final { OnTriggerDestroy(); }
  void OnTriggerEnter(Ref<Collider> who) final;
  void OnTriggerExit(Ref<Collider> who) final;
};

// The triggers that the server has placed for this player: the SpringPlaces of the scene that belong to the player's
// group, and whose rule is for this scene.
class TriggerManager : public ManagerTemplate<TriggerManager> {
 public:
  // does nothing if the kind has no class
  static void CreateTrigger(Ref<RuleCfg> event, Ref<RuleCfg> execute, const RecordRow& row);
  static Ref<TriggerBase> GetTrigger(int64_t key);
  static bool HasTrigger(int64_t key) { return bool(GetTrigger(key)); }
  static void RemoveTrigger(int64_t key);
  static std::vector<int64_t> GetAllEntityKeyList();

 private:
  void InitManager() override;
  void OnEnterScene(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&);
  void OnRecord(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) {
    Synchronise();
  }
  void Synchronise();
  std::map<int64_t, Ref<TriggerBase>> entityMap_;
  std::unique_ptr<Subscriptions> records_;  // of the scene
};
