#pragma once
#include "effects/flights/trajectory_object.h"
#include "platform/scene/manager.h"

// Moves everything that flies: bullets, things on their way to the player, people who are thrown. Whoever
// starts a flight stops it, also one that has arrived.
class TrajectoryManager : public ManagerTemplate<TrajectoryManager> {
 public:
  // To a point, or after a node that may move. None for an id that the table does not have.
  using Callback = ::Callback<void()>;  // on arrival, once
  static Ref<TrajectoryObject> Play(int id, Vec3 from, Vec3 to, Callback onReachTarget = {});
  static Ref<TrajectoryObject> Play(int id, Vec3 from, Ref<Node> to, Callback onReachTarget = {});

 private:
  static Ref<TrajectoryObject> Begin(int id, Vec3 from, Vec3 to, Ref<Node> target, Callback onReachTarget);
  void OnUpdate() override;
  std::vector<Ref<TrajectoryObject>> active_;  // in the order of their start
  std::vector<Ref<Node>> idle_;                // nodes for the next ones, ten at most
};
