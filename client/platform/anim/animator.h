#pragma once
#include <optional>

#include "platform/anim/animated.h"
#include "platform/anim/layer_run.h"
#include "platform/anim/override_controller.h"
#include "platform/anim/state_behaviour.h"

class Renderer;

ENUM(AnimatorCulling, Always, WhileSeen);  // WhileSeen: it stands still while no camera sees the figure

// Moves the nodes below its own, the bones, by what its controller's states say. What is set or
// asked for shows in the next step of the frame loop (Animators::Step); queries answer at once.
// Names that the controller does not know do nothing.
class Animator : public Animated {
 public:
  FIELD(Ref<AnimatorController>, controller);  // the one it starts with
  FIELD(float, speed, 1);                      // 0 pauses
  FIELD(AnimatorCulling, culling);
  FIELD(bool, travels);  // what a clip travels goes to `onTravel` or, without one, moves the node
  Callback<void(Vec3 step)> onTravel;  // the step of this frame in the world, also when it is zero

  bool IsInitialised() const { return initialised_; }  // from its first step on

  void SetController(Ref<AnimatorController> controller);  // starts anew
  void SetOverrides(Ref<OverrideController> overrides);    // runs their base with their clips, starts anew
  Ref<AnimatorController> Controller() const { return running_; }
  // The clips that its states have now, in the order of the controller's.
  std::vector<Ref<AnimationClip>> Clips() const;

  bool HasParameter(std::string_view name) const { return running_ && running_->FindParameter(name) >= 0; }
  void SetBool(std::string_view name, bool value) { SetFloat(name, value); }
  bool GetBool(std::string_view name) const { return GetFloat(name) != 0; }
  void SetFloat(std::string_view name, float value);
  float GetFloat(std::string_view name) const;
  void SetTrigger(std::string_view name) { SetFloat(name, 1); }  // set until a way between states uses it
  void ResetTrigger(std::string_view name) { SetFloat(name, 0); }

  // Starts a state, on the first layer that has it when none is given. `time` is where it begins,
  // in lengths of its clip: 0 starts it over, 1 stands at the end. Without it, a state that plays
  // already goes on. False when there is no such state.
  static constexpr int anyLayer = -1;
  bool Play(StateName state, int layer = anyLayer, std::optional<float> time = {}) { return Go(state, 0, layer, time); }
  // The same, mixing with what was shown before for a share of the new state's length.
  bool CrossFade(StateName state, float share, int layer = anyLayer, std::optional<float> time = {}) {
    return Go(state, share, layer, time);
  }

  struct Playing {
    std::string_view state;
    double time = 0;   // since it began, in lengths of its clip: 2.5 is the middle of the third pass
    float length = 0;  // seconds
    Ref<AnimationClip> clip;
  };
  int LayerCount() const { return int(layers_.size()); }
  Playing Current(int layer = 0) const;  // empty for a layer that it does not have
  bool IsIn(StateName state, int layer = 0) const;

  void Step(float seconds) override;

 private:
  using State = AnimatorController::State;
  struct Carried {  // a behaviour, and whether it has been told that its state has begun
    int layer, state;
    Ref<StateBehaviour> behaviour;
    int visit = -1;
  };

  void OnCreate() override;
  void Start(Ref<AnimatorController> next, Ref<OverrideController> overrides);
  void FollowOverrides();
  bool Go(StateName state, float share, int layer, std::optional<float> time);
  const State& StateOf(int layer, int state) const { return running_->layers[size_t(layer)].states[size_t(state)]; }
  const Ref<AnimationClip>& ClipOf(const State& state) const;
  float LengthOf(const State& state) const;

  void TakeWays(int layer);
  bool Holds(const AnimatorController::Way& way, const LayerRun& run) const;
  void Advance(int layer, float seconds, Vec3& travelled, std::vector<AnimationClip::Event>& events);
  void MoveBones(float seconds);
  void TellBehaviours();
  void CallEvent(const AnimationClip::Event& event);
  void TravelBy(Vec3 step);
  bool IsSeen();

  Ref<AnimatorController> running_;
  Ref<OverrideController> overrides_;
  int overridesVersion_ = 0;
  std::vector<float> values_;  // of the parameters
  std::vector<LayerRun> layers_;
  BoneSet bones_;
  std::vector<Carried> behaviours_;
  bool initialised_ = false;
  std::vector<Ref<Renderer>> renderers_;  // that show it
  int treeStamp_ = -1;  // of the figure, when they were looked for
};
