#pragma once
#include <map>

#include "effects/effect_manager.h"
#include "effects/flights/trajectory_manager.h"

// What flies or stands in the air for a skill, by the ids that the server gives it: an effect, and the flight
// that carries it. The server says when one is gone; the scene's end removes them all.
class RuleBullets : public Object {
 public:
  void FlyToPosition(int64_t bullet, int64_t shooter, QuickVarList& values);
  void FlyToTarget(int64_t bullet, int64_t shooter, QuickVarList& values);  // its effect ends where it hits
  void Stand(int64_t bullet, int64_t shooter, QuickVarList& values);
  void Remove(int64_t bullet);
  void Clear();
  int Count() const { return int(flights_.size()); }  // of those that fly, or have arrived

 private:
  void Begin(int64_t bullet, int64_t shooter, Ref<TrajectoryObject> flight, int effect);
  void Show(int64_t bullet, Ref<EffectObject> effect);
  void RemoveEffect(int64_t bullet) { Show(bullet, nullptr); }
  std::map<int64_t, Ref<TrajectoryObject>> flights_;
  std::map<int64_t, Ref<EffectObject>> effects_;
};
