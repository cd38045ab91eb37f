#pragma once
#include <cstdint>
#include <vector>

#include "base/log.h"

// What happens to everybody, for features that want to do something about it:
//
//   ANSWERS {
//     When(LevelReached, [](Player& p, int level) { if (level == 20) p.Record("mount_rec").Add({20401001, 1}); });
//   }
//
// A mistake in one feature is logged, and the others hear of the moment all the same.
namespace sandbox {
class Player;
class SceneObject;
class World;

template <class... Args>
class Moment {
 public:
  using Step = void (*)(Args...);
  void Add(Step step) { steps_.push_back(step); }
  void operator()(Args... args) const {
    for (Step step : steps_) Guarded([&] { step(args...); });
  }

 private:
  std::vector<Step> steps_;
};

inline Moment<Player&> NewRole;             // just made, with what content/sandbox/roles.tsv gives; not in the world yet
inline Moment<Player&, int> LevelReached;   // each level by itself, when several are reached at once
inline Moment<Player&, int, int> ThingUsed;  // out of a bag: its config id, and how many. They are gone already
inline Moment<SceneObject&, SceneObject*> Killed;  // who, and by whom: none when nobody did it. See SceneObject::Die
inline Moment<Player&> SceneEntered;        // and loaded: the client shows it
inline Moment<World&> Midnight;             // of the server's clock, once however many days it has moved; also at the
                                            // start, when the last one was missed. All roles: world.accounts.AllRoles()

template <class... Args> void When(Moment<Args...>& moment, std::type_identity_t<void (*)(Args...)> step) { moment.Add(step); }

}  // namespace sandbox
