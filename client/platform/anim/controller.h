#pragma once
#include "platform/anim/clip.h"

// The name of a state, as a number. A text converts to it. Code that asks often may keep it:
//   static const StateName idle = "Idle";
// A state inside a group is called "Skill_0.Action_2".
struct StateName {
  constexpr StateName(std::string_view name) {
    for (char letter : name) hash = (hash ^ uint8_t(letter)) * 16777619u;
  }
  constexpr StateName(const char* name) : StateName(std::string_view(name)) {}
  StateName(const std::string& name) : StateName(std::string_view(name)) {}
  uint32_t hash = 2166136261u;
  friend constexpr bool operator==(StateName, StateName) = default;
};

ENUM(ParameterKind, Flag, Number, Trigger);

// An animation state machine: layers of states with a clip each, and the parameters (flags, numbers, triggers) that
// its transitions check.
// Layer 0 always shows. A higher layer covers those below while its state has a clip. A layer with `adds` moves the
// bones on from where they are. Several animators can share one controller.
class AnimatorController : public Asset {
 public:
  struct Parameter {
    FIELD(std::string, name);
    FIELD(ParameterKind, kind);
    FIELD(float, value);  // at the start
  };
  struct Condition {
    FIELD(std::string, parameter);
    FIELD(bool, set, true);  // false: the condition holds if the parameter is not set
    int index = -1;
  };
  struct Way {  // a transition to another state, taken when all conditions hold
    FIELD(std::string, to);
    FIELD(std::vector<Condition>, when);
    FIELD(bool, atEnd);            // only after the clip has played through
    FIELD(float, seconds, 0.15f);  // how long the two states blend
    int index = -1;
  };
  struct State {
    FIELD(std::string, name);
    FIELD(std::string, clip);   // its name in `clips`; a state without a clip moves nothing
    FIELD(std::string, speed);  // a number parameter that its speed is multiplied with
    FIELD(std::vector<std::string>, behaviours);  // class names, see state_behaviour.h
    FIELD(std::vector<Way>, ways);
    int clipIndex = -1, speedIndex = -1;
  };
  struct Layer {
    FIELD(std::string, name);
    FIELD(bool, adds);
    FIELD(std::vector<State>, states);  // the layer starts in the first
    FIELD(std::vector<Way>, ways);      // transitions from any state
    int Find(StateName state) const;    // -1: none
    std::vector<StateName> names;
  };

  std::vector<Parameter> parameters;
  std::vector<Layer> layers;
  std::vector<Ref<AnimationClip>> clips;

  int FindParameter(std::string_view name) const;  // -1: none
  int FindClip(std::string_view name) const;
  // Resolves all names above. Unknown names are logged and left out.
  void Connect();

  void Load(std::string data) override;
};

// A controller as bundles store it.
struct ControllerData {
  FIELD(std::vector<AnimatorController::Parameter>, parameters);
  FIELD(std::vector<AnimatorController::Layer>, layers);
  FIELD(std::vector<std::string>, clips);  // "animations/anim_people.bundle|Stand"
};
