#pragma once
#include <map>

#include "effects/effect_manager.h"
#include "effects/flights/trajectory_manager.h"

// Projectiles and other effects of skills in the air, by the IDs that the server gives them. Each is an effect, and a
// flight that moves it. The server says when one ends. All end with the scene.
class RuleBullets : public Object {
 public:
  void FlyToPosition(int64_t bullet, int64_t shooter, QuickVarList& values);
  void FlyToTarget(int64_t bullet, int64_t shooter, QuickVarList& values);  // the effect ends where it hits
  void Stand(int64_t bullet, int64_t shooter, QuickVarList& values);
  void Remove(int64_t bullet);
  void Clear();
  int Count() const { return int(flights_.size()); }  // the number of flights, including those that have arrived

 private:
  void Begin(int64_t bullet, int64_t shooter, Ref<TrajectoryObject> flight, int effect);
  void Show(int64_t bullet, Ref<EffectObject> effect);
  void RemoveEffect(int64_t bullet) { Show(bullet, nullptr); }
  std::map<int64_t, Ref<TrajectoryObject>> flights_;
  std::map<int64_t, Ref<EffectObject>> effects_;
};
