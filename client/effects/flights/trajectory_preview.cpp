#include "effects/flights/trajectory_manager.h"

// A preview for designers of flight paths, in a scene of its own. `moved` flies from `start` to `end`. `data` is
// written as in "trajectory_cfg".
class TrajectoryPreview : public Component {
  FIELD(Ref<Node>, start);
  FIELD(Ref<Node>, end);
  FIELD(Ref<Node>, moved);
  FIELD(std::string, data);
  Ref<TrajectoryObject> flight_;

  void OnFirstFrame() override {
    ConfigManager::CreateInstance();
    TrajectoryManager::CreateInstance();
  }
  void OnUpdate() override {
    if (!flight_) return;
    if (moved) {
      moved->SetPosition(flight_->Position());
      moved->SetRotation(flight_->Rotation());
    }
    if (flight_->Finished()) std::exchange(flight_, nullptr)->Stop();
  }

  OPERATION(Play);
  void Play() {
    constexpr int tried = -1;
    if (flight_ || !start || !end || !moved || data.empty()) return;
    TrajectoryCfg path;
    path.Data = data;
    ConfigManager::Get<TrajectoryCfgLoader>()->SetTempConfig(tried, path);
    flight_ = TrajectoryManager::Play(tried, start->Position(), end->Position());
  }
};
REGISTER(TrajectoryPreview);
