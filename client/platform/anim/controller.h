#pragma once
#include "platform/anim/clip.h"

// The name of a state, as a number. A text converts to it; who asks often may keep it:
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

// What a figure can do and what leads from one thing to the next: layers of states with a clip
// each, and the named values (flags, numbers, triggers) that the ways between them ask for.
// Layer 0 always shows; a higher one covers those below while its state has a clip, or, when it
// adds, moves the bones on from where they are. One controller serves many animators.
class AnimatorController : public Asset {
 public:
  struct Parameter {
    FIELD(std::string, name);
    FIELD(ParameterKind, kind);
    FIELD(float, value);  // at the start
  };
  struct Condition {
    FIELD(std::string, parameter);
    FIELD(bool, set, true);  // or when it is not set
    int index = -1;
  };
  struct Way {  // to another state, once all conditions hold
    FIELD(std::string, to);
    FIELD(std::vector<Condition>, when);
    FIELD(bool, atEnd);             // and the clip has played through
    FIELD(float, seconds, 0.15f);   // how long the two states mix
    int index = -1;
  };
  struct State {
    FIELD(std::string, name);
    FIELD(std::string, clip);   // its name in `clips`; a state without one moves nothing
    FIELD(std::string, speed);  // a number that its speed hangs on
    FIELD(std::vector<std::string>, behaviours);  // classes, see state_behaviour.h
    FIELD(std::vector<Way>, ways);
    int clipIndex = -1, speedIndex = -1;
  };
  struct Layer {
    FIELD(std::string, name);
    FIELD(bool, adds);
    FIELD(std::vector<State>, states);  // it starts in the first
    FIELD(std::vector<Way>, ways);      // from every state
    int Find(StateName state) const;    // -1: none
    std::vector<StateName> names;
  };

  std::vector<Parameter> parameters;
  std::vector<Layer> layers;
  std::vector<Ref<AnimationClip>> clips;

  int FindParameter(std::string_view name) const;  // -1: none
  int FindClip(std::string_view name) const;
  // Finds everything that is named above; a name without a meaning is logged and left out.
  void Connect();

  void Load(std::string_view data) override;
};

// What a bundle holds of a controller.
struct ControllerData {
  FIELD(std::vector<AnimatorController::Parameter>, parameters);
  FIELD(std::vector<AnimatorController::Layer>, layers);
  FIELD(std::vector<std::string>, clips);  // "animations/anim_people.bundle|Stand"
};
