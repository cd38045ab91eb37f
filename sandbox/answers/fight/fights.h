#pragma once
#include <map>
#include <random>

#include "sandbox/answers/fight/cast.h"

namespace sandbox {

// Who lives in the wild, and whom it is angry with.
struct Monster {
  Ref<SceneObject> who;
  Vec3 home{0};
  float orient = 0;
  double walkSpeed = 0;
  bool goesHome = false;
  std::map<int64_t, int64_t> anger;   // by whom it was hurt, and how much
  std::map<int, int64_t> readyAt;     // its skills; 0: any
  bool IsFighting() const { return !anger.empty(); }
};

// All that fights in a scene.
struct Fights {
  std::map<int64_t, Monster> monsters;
  std::map<int64_t, Ref<Cast>> casts;  // by who casts
  bool isOn = true, isRunning = false;
  double Share() { return std::uniform_real_distribution<>()(dice_); }

 private:
  std::minstd_rand dice_{7};  // the same luck each time
};
Fights& FightsIn(Scene& scene);

Ref<Cast> CastOf(SceneObject& who);  // none when nothing runs
void Anger(SceneObject& monster, SceneObject& by, int64_t damage);

}  // namespace sandbox
