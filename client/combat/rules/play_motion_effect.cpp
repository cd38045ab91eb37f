#include "effects/effect_manager.h"
#include "effects/flights/trajectory_manager.h"
#include "entity/players/player_entity.h"
#include "platform/anim/state_behaviour.h"

// Shoots three lights ahead of the main player during a state of the animator. The state names this class.
class PlayMotionEffect : public StateBehaviour {
  static constexpr std::array<double, 3> moments{4.1, 4.5, 5.0};  // in seconds after the start of the state
  static constexpr int flightPath = 2000007, light = 3100082;
  static constexpr float reach = 60;

  void OnEnter(Animator& animator) override {
    TrajectClear();
    entity_ = animator.node->GetAbove<PlayerEntity>();
  }
  void OnUpdate(Animator&, Moment moment) override {
    if (!entity_ || !entity_->IsMainPlayer() || shot_ == moments.size() || moment.time * moment.length < moments[shot_])
      return;
    PlayTrajectoryEffect(shots_[shot_++]);
  }
  void OnExit(Animator&) override { TrajectClear(); }

  struct Shot {
    Ref<TrajectoryObject> flight;
    Ref<EffectObject> light;
  };
  void PlayTrajectoryEffect(Shot& shot) {
    const Vec3 from = entity_->FindBindPoint("addPoint_01")->Position();
    const float angle = entity_->Orient();
    shot.flight = TrajectoryManager::Play(flightPath, from, from + reach * Vec3(std::cos(angle), 0, std::sin(angle)));
    if (shot.flight) shot.light = EffectManager::Play(light, entity_, shot.flight->Transform());
  }
  void TrajectClear() {
    for (Shot& shot : std::exchange(shots_, {})) {
      if (shot.flight) shot.flight->Stop();
      if (shot.light) shot.light->Stop();
    }
    shot_ = 0;
  }

  Ref<PlayerEntity> entity_;
  size_t shot_ = 0;  // the index of the next shot
  std::array<Shot, moments.size()> shots_;
};
REGISTER(PlayMotionEffect);
