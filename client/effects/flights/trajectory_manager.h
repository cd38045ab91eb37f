#pragma once
#include "effects/flights/trajectory_object.h"
#include "platform/scene/manager.h"

// Moves everything that flies: projectiles, items on their way to the player, characters that are thrown. The code that
// starts a flight must also stop it, even after its arrival.
class TrajectoryManager : public ManagerTemplate<TrajectoryManager> {
 public:
  // Flies to a point, or follows a node that may move. Returns none if the table lacks the ID.
  using Callback = ::Callback<void()>;  // called once, on arrival
  static Ref<TrajectoryObject> Play(int id, Vec3 from, Vec3 to, Callback onReachTarget = {});
  static Ref<TrajectoryObject> Play(int id, Vec3 from, Ref<Node> to, Callback onReachTarget = {});

 private:
  static Ref<TrajectoryObject> Begin(int id, Vec3 from, Vec3 to, Ref<Node> target, Callback onReachTarget);
  void OnUpdate() override;
  std::vector<Ref<TrajectoryObject>> active_;  // in the order of their start
  std::vector<Ref<Node>> idle_;  // nodes for the next flights, at most ten
};
