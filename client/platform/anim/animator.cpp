/*
 * Plays the states of a controller on a figure. In a step each layer takes at most one transition
 * and then advances its time; after that the poses of the layers are combined from the first one
 * up and shown. Only then do behaviours, events and travel reach other code, because that code may
 * change or destroy the animator. States and bound bones share the clip numbers of the controller,
 * so other clips need a new binding before the next pose.
 */
#include "platform/anim/animator.h"

#include <cmath>

#include "platform/draw/renderer.h"

REGISTER(Animator);

// ---- controllers

void Animator::OnCreate() {
  // A controller set before this call already runs, and starting the field's one again would reset
  // it.
  if (!running_) SetController(controller);
}

void Animator::SetController(Ref<AnimatorController> controller) { Start(std::move(controller), nullptr); }
// Null overrides stop the animator altogether; they don't return it to the plain controller.
void Animator::SetOverrides(Ref<OverrideController> overrides) {
  Start(overrides ? overrides->Base() : nullptr, overrides);
}

// Everything of the previous run is dropped, and its behaviours get no OnExit.
void Animator::Start(Ref<AnimatorController> next, Ref<OverrideController> overrides) {
  // `controller` is a field, so copies of the figure start with the same controller.
  running_ = controller = next;
  overrides_ = std::move(overrides);
  values_.clear();
  layers_.clear();
  behaviours_.clear();
  if (!running_) return;
  for (auto& parameter : running_->parameters) values_.push_back(parameter.value);
  layers_.resize(running_->layers.size());
  for (int layer = 0; layer < LayerCount(); ++layer)
    for (size_t state = 0; state < running_->layers[size_t(layer)].states.size(); ++state)
      for (auto& className : StateOf(layer, int(state)).behaviours) {
        if (auto made = MakeByName<StateBehaviour>(className)) behaviours_.push_back({layer, int(state), made});
        else LogError("there is no state behaviour " + className);
      }
  bones_.Bind(node, Clips());
  overridesVersion_ = overrides_ ? overrides_->Version() : 0;
}

// Another base means a restart, as its clip and state numbers are its own. If only clips changed,
// states and times go on, and the kept poses are lengthened for newly found bones.
void Animator::FollowOverrides() {
  if (!overrides_ || overridesVersion_ == overrides_->Version()) return;
  if (running_ != overrides_->Base()) return SetOverrides(overrides_);
  overridesVersion_ = overrides_->Version();
  bones_.Bind(node, Clips());
  for (int i = 0; i < LayerCount(); ++i) {
    LayerRun& run = layers_[size_t(i)];
    bones_.Complete(run.pose, running_->layers[size_t(i)].adds);
    bones_.Complete(run.before, running_->layers[size_t(i)].adds);
  }
}

std::vector<Ref<AnimationClip>> Animator::Clips() const {
  std::vector<Ref<AnimationClip>> clips;
  if (running_) clips = running_->clips;
  // Once the overrides have another base, their clip numbers don't fit the running controller, so
  // its own clips are used until FollowOverrides restarts.
  if (overrides_ && overrides_->Base() == running_)
    for (size_t i = 0; i < clips.size(); ++i) clips[i] = overrides_->Clip(int(i));
  return clips;
}

const Ref<AnimationClip>& Animator::ClipOf(const State& state) const {
  static const Ref<AnimationClip> none;
  if (state.clipIndex < 0) return none;
  if (overrides_ && overrides_->Base() == running_) return overrides_->Clip(state.clipIndex);
  return running_->clips[size_t(state.clipIndex)];
}

float Animator::LengthOf(const State& state) const {
  const Ref<AnimationClip>& clip = ClipOf(state);
  // A state without a clip counts as one second long, so its time still advances and transitions
  // at its end still come.
  return clip ? clip->length : 1;
}

// ---- parameters and states

void Animator::SetFloat(std::string_view name, float value) {
  if (int index = running_ ? running_->FindParameter(name) : -1; index >= 0) values_[size_t(index)] = value;
}
float Animator::GetFloat(std::string_view name) const {
  int index = running_ ? running_->FindParameter(name) : -1;
  return index < 0 ? 0 : values_[size_t(index)];
}

bool Animator::Go(StateName name, float share, int layer, std::optional<float> time) {
  for (int i = std::max(layer, 0); i < LayerCount() && (layer == anyLayer || i == layer); ++i) {
    int state = running_->layers[size_t(i)].Find(name);
    if (state < 0) continue;
    LayerRun& run = layers_[size_t(i)];
    // Enter takes seconds: a share of 0.25 into a state of 2 seconds blends for 0.5.
    if (run.state != state || time) run.Enter(state, share * LengthOf(StateOf(i, state)), time.value_or(0));
    return true;
  }
  return false;
}

Animator::Playing Animator::Current(int layer) const {
  if (layer < 0 || layer >= LayerCount()) return {};
  const LayerRun& run = layers_[size_t(layer)];
  const State& state = StateOf(layer, run.state);
  return {state.name, run.time, LengthOf(state), ClipOf(state)};
}

bool Animator::IsIn(StateName state, int layer) const {
  return layer >= 0 && layer < LayerCount() &&
      running_->layers[size_t(layer)].Find(state) == layers_[size_t(layer)].state;
}

// ---- the step of a frame

// False for a clip without tracks, which is a placeholder for a clip that comes later.
static bool MovesBones(const Ref<AnimationClip>& clip) { return clip && !clip->tracks.empty(); }

void Animator::Step(float seconds) {
  bool first = !std::exchange(initialised_, true);
  if (!running_ || (culling == AnimatorCulling::WhileSeen && !first && !IsSeen())) return;
  FollowOverrides();
  seconds *= std::max(speed, 0.0f);
  Vec3 travelled(0);
  std::vector<AnimationClip::Event> events;
  for (int layer = 0; layer < LayerCount(); ++layer) {
    TakeWays(layer);
    Advance(layer, seconds, travelled, events);
  }
  MoveBones(seconds);
  // The calls below may do anything, even destroy this animator.
  Ref<Animator> self = this;
  TellBehaviours();
  for (auto& event : events)
    if (self) CallEvent(event);
  if (self && travels && (onTravel || travelled != Vec3(0))) TravelBy(travelled);
}

bool Animator::IsSeen() {
  if (std::exchange(treeStamp_, node->TreeStamp()) != node->TreeStamp()) renderers_ = node->GetAllBelow<Renderer>();
  // A figure without renderers counts as unseen, and so stands still under WhileSeen after its
  // first step.
  return std::ranges::any_of(renderers_, [](auto& renderer) { return renderer && renderer->WasSeen(); });
}

// A way to the state that plays never holds. Without conditions a way holds at once, or with atEnd
// after one full pass. Any value but 0 counts as set.
bool Animator::Holds(const AnimatorController::Way& way, const LayerRun& run) const {
  if (way.index == run.state || (way.atEnd && run.time < 1)) return false;
  return std::ranges::all_of(
      way.when, [&](auto& condition) { return (values_[size_t(condition.index)] != 0) == condition.set; });
}

void Animator::TakeWays(int layer) {
  const AnimatorController::Layer& data = running_->layers[size_t(layer)];
  LayerRun& run = layers_[size_t(layer)];
  // Ways of the layer go before those of the state, and the first that holds wins.
  for (auto* ways : {&data.ways, &StateOf(layer, run.state).ways})
    for (auto& way : *ways) {
      if (!Holds(way, run)) continue;
      // Only the way taken uses up its triggers. Lower layers go first, so a layer above no longer
      // sees such a trigger in this step.
      for (auto& condition : way.when)
        if (running_->parameters[size_t(condition.index)].kind == ParameterKind::Trigger)
          values_[size_t(condition.index)] = 0;
      return run.Enter(way.index, way.seconds, 0);
    }
}

void Animator::Advance(int layer, float seconds, Vec3& travelled, std::vector<AnimationClip::Event>& events) {
  LayerRun& run = layers_[size_t(layer)];
  const State& state = StateOf(layer, run.state);
  const Ref<AnimationClip>& clip = ClipOf(state);
  float pace = state.speedIndex < 0 ? 1 : std::max(values_[size_t(state.speedIndex)], 0.0f);
  double before = run.time;
  // Time is in lengths of the clip: half a second at pace 2 in a state of 4 seconds adds 0.25.
  run.time += double(seconds * pace / LengthOf(state));
  // Travel isn't summed: a higher layer that moves bones replaces that of the layers below, and
  // adding layers give none.
  if (!running_->layers[size_t(layer)].adds && (MovesBones(clip) || layer == 0))
    travelled = clip ? clip->Travel(before, run.time) : Vec3(0);
  if (clip) clip->EventsBetween(before, run.time, events);
}

void Animator::MoveBones(float seconds) {
  static Pose shown;  // used in this function only; static to keep its memory
  for (int i = 0; i < LayerCount(); ++i) {
    LayerRun& run = layers_[size_t(i)];
    const State& state = StateOf(i, run.state);
    const Ref<AnimationClip>& clip = ClipOf(state);
    bool adds = running_->layers[size_t(i)].adds;
    float share = clip ? clip->ShareAt(run.time) : 0;
    run.Show(bones_, MovesBones(clip) ? state.clipIndex : -1, share, adds, i == 0, seconds);
    if (i == 0) shown = run.pose;
    else if (adds) AddTo(shown, run.pose, run.cover);
    else MixInto(shown, run.pose, run.cover);
  }
  bones_.Show(shown);
}

// Calls are gathered before one is made, because a behaviour may switch the controller and so
// clear the lists read here. A state entered and left between two steps is told nothing.
void Animator::TellBehaviours() {
  if (behaviours_.empty()) return;
  enum Kind { Exit, Enter, Update };
  struct Call {
    Ref<StateBehaviour> behaviour;
    Kind kind;
    StateBehaviour::Moment moment;
  };
  std::vector<Call> calls;
  for (Carried& carried : behaviours_) {  // first those whose state has ended
    const LayerRun& run = layers_[size_t(carried.layer)];
    // A state begun anew has another visit number, so it gets OnExit here and OnEnter from the
    // loop below.
    if (carried.visit < 0 || carried.visit == run.visit) continue;
    calls.push_back({carried.behaviour, Exit, {}});
    carried.visit = -1;
  }
  for (Carried& carried : behaviours_) {
    const LayerRun& run = layers_[size_t(carried.layer)];
    if (carried.state != run.state) continue;
    StateBehaviour::Moment moment{run.time, LengthOf(StateOf(carried.layer, run.state))};
    if (std::exchange(carried.visit, run.visit) < 0) calls.push_back({carried.behaviour, Enter, moment});
    calls.push_back({carried.behaviour, Update, moment});
  }
  Ref<Animator> self = this;
  for (Call& call : calls)
    Guarded([&] {
      if (!self) return;
      if (call.kind == Exit) call.behaviour->OnExit(*this);
      if (call.kind == Enter) call.behaviour->OnEnter(*this);
      if (call.kind == Update) call.behaviour->OnUpdate(*this, call.moment);
    });
}

void Animator::CallEvent(const AnimationClip::Event& event) {
  // The loop runs on a copy, since a handler may add or remove components. Each component with a
  // handler of this name gets the event.
  for (auto& component : std::vector(node->Components()))
    if (component)
      if (auto operation = FindHandler<int>(Ref<Object>(component), event.name))
        Guarded([&] { operation(event.value); });
}

void Animator::TravelBy(Vec3 step) {
  // The 0 makes it a direction: the node's rotation and scale apply, its position doesn't.
  step = Vec3(node->WorldMatrix() * Vec4(step, 0));
  if (onTravel) Guarded([&] { onTravel(step); });
  else node->SetPosition(node->Position() + step);
}
