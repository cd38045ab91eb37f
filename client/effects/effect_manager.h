#pragma once
#include "core/assets/idle_pool.h"
#include "core/game_event_manager.h"
#include "effects/effect_object.h"

// Plays every effect of the world by its id in the table "effect_cfg": at a point, or on a node that it
// may follow. It owns all effects; those of a scene end with it.
//
// Every call may give none: for an id without a row or bundle, and where there are too many effects.
// Unimportant ones give way first, those of priority High always play.
class EffectManager : public ManagerTemplate<EffectManager> {
 public:
  using OnLoad = Callback<void(Ref<EffectObject>)>;  // once, when the model stands
  using Quality = EffectRuntimeQuality;
  static constexpr const char* effectBundlePath = "effects/fx_{0}.bundle";

  static Ref<EffectObject> Play(int id, Ref<EffectSender> sender, Vec3 position, Quat rotation, OnLoad onLoad = {},
      Quality quality = Quality::High);
  static Ref<EffectObject> Play(
      int id, Ref<EffectSender> sender, Ref<Node> target, OnLoad onLoad = {}, Quality quality = Quality::High);
  static void Stop(Ref<EffectObject>& effect);  // at once; the reference is none afterwards
  static Ref<EffectObject> Find(int id);        // the first that plays

  static int MAX_EFFECT_COUNT() { return Instance()->maxCount_; }  // of those below priority High
  static void MAX_EFFECT_COUNT(int count) { Instance()->maxCount_ = std::max(5, count); }
  static void SetMaxEffectCount(int count) { Instance()->maxCount_ = count; }  // also fewer than 5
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
  void AddParticles(EffectObject::Body& body);  // to the budget; without room they stop
  void RemoveParticles(EffectObject::Body& body);
  void InitManager() override;
  void OnUpdate() override;
  void OnLateUpdate() override;
  void Clear(GameEventTypes event, QuickVarList& args);

  int maxCount_ = 50, unimportant_ = 0, particleSystems_ = 0;
  std::vector<Ref<EffectObject>> active_;   // in the order of their start
  std::vector<Ref<EffectObject>> pending_;  // begun while the active ones are walked over
  bool updating_ = false;
  IdlePool<EffectObject::Body> pool_{80}, otherLayerPool_{80};
};
