/*
 * Loads a state machine and turns the names in it into indexes, so that running it needs no text
 * search. Load fills the lists and Connect then resolves them, in an order that matters: clips
 * without an asset go first, then each layer lists its state names, and only then are its
 * transitions looked up.
 */
#include "platform/anim/controller.h"

#include "base/log.h"

REGISTER(AnimatorController);

int AnimatorController::Layer::Find(StateName state) const {
  auto found = std::ranges::find(names, state);
  return found == names.end() ? -1 : int(found - names.begin());
}

int AnimatorController::FindParameter(std::string_view name) const {
  for (size_t i = 0; i < parameters.size(); ++i)
    if (parameters[i].name == name) return int(i);
  return -1;
}

int AnimatorController::FindClip(std::string_view name) const {
  for (size_t i = 0; i < clips.size(); ++i)
    if (clips[i]->name == name) return int(i);
  return -1;
}

void AnimatorController::Connect() {
  auto tell = [&](std::string_view what, const std::string& missing) {
    LogError("controller " + name + " has no " + std::string(what) + " " + missing);
  };
  auto connectWays = [&](const Layer& layer, std::vector<Way>& ways) {
    for (Way& way : ways) {
      if ((way.index = layer.Find(way.to)) < 0) tell("state", way.to);
      for (Condition& condition : way.when)
        if ((condition.index = FindParameter(condition.parameter)) < 0) {
          tell("parameter", condition.parameter);
          // The whole transition goes, not just the condition, as it would otherwise be taken
          // without that check.
          way.index = -1;
        }
    }
    std::erase_if(ways, [](const Way& way) { return way.index < 0; });
  };
  // Must come before FindClip, which reads the name of every clip and returns positions that a
  // later removal would shift.
  std::erase_if(clips, [](auto& clip) { return !clip; });
  for (Layer& layer : layers) {
    // A layer starts in state 0, so there must be one. This one has no clip and moves nothing.
    if (layer.states.empty()) layer.states.emplace_back();
    layer.names.clear();
    // `names` runs parallel to `states`, so a position in one is valid in the other. It is filled
    // before any transition is connected, since a transition may lead to a later state.
    for (const State& state : layer.states) layer.names.emplace_back(state.name);
    for (State& state : layer.states) {
      if (!state.clip.empty() && (state.clipIndex = FindClip(state.clip)) < 0) tell("clip", state.clip);
      if (!state.speed.empty() && (state.speedIndex = FindParameter(state.speed)) < 0) tell("parameter", state.speed);
      connectWays(layer, state.ways);
    }
    connectWays(layer, layer.ways);
  }
}

void AnimatorController::Load(std::string data) {
  MsgReader in(data);
  ControllerData read;
  Read(in, read);
  parameters = std::move(read.parameters);
  layers = std::move(read.layers);
  for (const std::string& clip : read.clips) clips.push_back(ReferenceScope::Get<AnimationClip>(clip));
  Connect();
}
