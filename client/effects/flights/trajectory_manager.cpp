/*
 * Starts flights by the ID of a table row and moves them every frame. Begin gives a flight an idle
 * or a new node and lists it; once Stop has marked it as expired, the next update drops it and
 * keeps its node for later flights.
 */
#include "effects/flights/trajectory_manager.h"

REGISTER(TrajectoryManager);

Ref<TrajectoryObject> TrajectoryManager::Play(int id, Vec3 from, Vec3 to, Callback onReachTarget) {
  return Begin(id, from, to, nullptr, std::move(onReachTarget));
}
Ref<TrajectoryObject> TrajectoryManager::Play(int id, Vec3 from, Ref<Node> to, Callback onReachTarget) {
  return Begin(id, from, to->Position(), to, std::move(onReachTarget));
}

Ref<TrajectoryObject> TrajectoryManager::Begin(int id, Vec3 from, Vec3 to, Ref<Node> target, Callback onReachTarget) {
  auto row = ConfigManager::Get<TrajectoryCfgLoader>()->GetConfig(id);
  if (!row) return nullptr;
  Ref<TrajectoryManager> self = Instance();
  Ref<Node> node;
  if (self->idle_.empty()) node = Scene::Add("Trajectory Object", self->node);
  else {
    node = self->idle_.back();
    self->idle_.pop_back();
  }
  self->active_.push_back(New<TrajectoryObject>(row, node, from, to, target, std::move(onReachTarget)));
  return self->active_.back();
}

// Flights that start during this update take their first step in the next frame.
void TrajectoryManager::OnUpdate() {
  for (size_t i = 0, count = active_.size(); i < count; ++i) {
    // A callback on arrival may start another flight, which can move the list in memory, so this
    // holds the flight itself and not a reference into the list.
    const Ref<TrajectoryObject> flight = active_[i];
    Guarded([&] { flight->Update(); });
  }
  std::erase_if(active_, [this](auto& flight) {
    if (!flight->Expired()) return false;
    if (Ref<Node> node = flight->TakeNode()) {
      if (idle_.size() < 10) idle_.push_back(node);
      else Scene::Destroy(node);
    }
    return true;
  });
}
