#pragma once
#include "core/assets/idle_pool.h"
#include "core/game_event_manager.h"
#include "effects/effect_object.h"

// Plays all effects of the world by their IDs in the table "effect_cfg", at a point or on a node that they may follow.
// It owns all effects, and they end with their scene.
//
// Each call may return none: if the ID has no row or bundle, or if there are too many effects. Then unimportant effects
// are stopped first. Effects with priority High always play.
class EffectManager : public ManagerTemplate<EffectManager> {
 public:
  using OnLoad = Callback<void(Ref<EffectObject>)>;  // called once, when the model has loaded
  using Quality = EffectRuntimeQuality;
  static constexpr const char* effectBundlePath = "effects/fx_{0}.bundle";

  static Ref<EffectObject> Play(int id, Ref<EffectSender> sender, Vec3 position, Quat rotation, OnLoad onLoad = {},
      Quality quality = Quality::High);
  static Ref<EffectObject> Play(
      int id, Ref<EffectSender> sender, Ref<Node> target, OnLoad onLoad = {}, Quality quality = Quality::High);
  static void Stop(Ref<EffectObject>& effect);  // stops it at once and clears the reference
  static Ref<EffectObject> Find(int id);  // the first one that plays

  static int MAX_EFFECT_COUNT() { return Instance()->maxCount_; }  // the limit for effects below priority High
  static void MAX_EFFECT_COUNT(int count) { Instance()->maxCount_ = std::max(5, count); }
  static void SetMaxEffectCount(int count) { Instance()->maxCount_ = count; }  // also allows fewer than 5
  static int EffectPoolCount() { return Instance()->pool_.Count(); }
  static int EffectCount();
  static int MainPlayerEffectCount();

 private:
  friend class EffectObject;
  Ref<EffectObject> Fetch(int id, const Ref<EffectSender>& sender);
  Ref<EffectObject> Begin(
      int id, Ref<EffectSender> sender, Anchor anchor, Ref<Node> target, OnLoad onLoad, Quality quality);
  bool StopUnimportant();
  void TakeBack(EffectObject& effect);
  void AddParticles(EffectObject::Body& body);  // adds them to the budget, or stops them if it is used up
  void RemoveParticles(EffectObject::Body& body);
  void InitManager() override;
  void OnUpdate() override;
  void OnLateUpdate() override;
  void Clear(GameEventTypes event, QuickVarList& args);

  int maxCount_ = 50, unimportant_ = 0, particleSystems_ = 0;
  std::vector<Ref<EffectObject>> active_;  // in the order of their start
  std::vector<Ref<EffectObject>> pending_;  // started while the active ones are updated
  bool updating_ = false;
  IdlePool<EffectObject::Body> pool_{80}, otherLayerPool_{80};
};
