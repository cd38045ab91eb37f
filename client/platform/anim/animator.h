#pragma once
#include <optional>

#include "platform/anim/animated.h"
#include "platform/anim/layer_run.h"
#include "platform/anim/override_controller.h"
#include "platform/anim/state_behaviour.h"

class Renderer;

ENUM(AnimatorCulling, Always, WhileSeen);  // WhileSeen: the figure stands still while no camera sees it

// Moves the nodes below its own, the bones, as the states of its controller say. Changes show in the next step of the
// frame loop (Animators::Step); queries answer at once. Names that the controller doesn't know do nothing.
class Animator : public Animated {
 public:
  FIELD(Ref<AnimatorController>, controller);  // the controller it starts with
  FIELD(float, speed, 1);                      // 0 pauses
  FIELD(AnimatorCulling, culling);
  FIELD(bool, travels);  // a clip's travel goes to `onTravel`, or moves the node if there is no `onTravel`
  Callback<void(Vec3 step)> onTravel;  // gets this frame's travel in the world, even if it is zero

  bool IsInitialised() const { return initialised_; }  // true after its first step

  void SetController(Ref<AnimatorController> controller);  // starts from the beginning
  // Runs their base controller with their clips, from the beginning.
  void SetOverrides(Ref<OverrideController> overrides);
  Ref<AnimatorController> Controller() const { return running_; }
  // The clips that its states use now, in the order of the controller's clips.
  std::vector<Ref<AnimationClip>> Clips() const;

  bool HasParameter(std::string_view name) const { return running_ && running_->FindParameter(name) >= 0; }
  void SetBool(std::string_view name, bool value) { SetFloat(name, value); }
  bool GetBool(std::string_view name) const { return GetFloat(name) != 0; }
  void SetFloat(std::string_view name, float value);
  float GetFloat(std::string_view name) const;
  void SetTrigger(std::string_view name) { SetFloat(name, 1); }  // stays set until a transition uses it
  void ResetTrigger(std::string_view name) { SetFloat(name, 0); }

  // Starts a state; without `layer`, on the first layer that has it. `time` is where it begins, in lengths of its
  // clip: 0 is the start, 1 the end. Without `time`, a state that plays already goes on. Returns false if there is
  // no such state.
  static constexpr int anyLayer = -1;
  bool Play(StateName state, int layer = anyLayer, std::optional<float> time = {}) { return Go(state, 0, layer, time); }
  // The same, but blends from the current pose, during `share` of the new state's length.
  bool CrossFade(StateName state, float share, int layer = anyLayer, std::optional<float> time = {}) {
    return Go(state, share, layer, time);
  }

  struct Playing {
    std::string_view state;
    double time = 0;   // since the state began, in lengths of its clip: 2.5 is the middle of the third pass
    float length = 0;  // seconds
    Ref<AnimationClip> clip;
  };
  int LayerCount() const { return int(layers_.size()); }
  Playing Current(int layer = 0) const;  // empty if there is no such layer
  bool IsIn(StateName state, int layer = 0) const;

  void Step(float seconds) override;

 private:
  using State = AnimatorController::State;
  struct Carried {  // a state's behaviour; `visit` is -1 while the state doesn't play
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
  std::vector<float> values_;  // values of the parameters
  std::vector<LayerRun> layers_;
  BoneSet bones_;
  std::vector<Carried> behaviours_;
  bool initialised_ = false;
  std::vector<Ref<Renderer>> renderers_;  // the renderers that show the figure
  int treeStamp_ = -1;  // the figure's stamp when `renderers_` was filled
};
