#pragma once  // To leave an event, or raise a step of one: LeaveInstance, RaiseEvent, RaiseSpring
#include "net/wire/said.h"

struct LeaveInstance {
  std::optional<int32_t> event;  // which he has lost, and begins again
  COMMAND(CLIENT_CUSTOMMSG_CLONE_QUIT, event);
};
struct GoToSceneBefore { COMMAND(CLIENT_CUSTOMMSG_SWITCH_BEFORE_SCENE); };
struct FollowLinkOut {  // of an instance, to where the link leads
  int32_t scene = 0;
  COMMAND(CLIENT_CUSTOMMSG_CLONE_HYPERLINK, scene);
};

// A step of the rule of an event is done by the player.
struct RaiseEvent {
  int32_t event = 0, step = 0;
  std::optional<int64_t> who;  // he has talked with
  COMMAND(CLIENT_CUSTOMMSG_EVENT_RAISE, event, step, who);
};
// He is at a place that answers whoever comes near: a row of "scene_simple_rec".
struct RaiseSpring {
  int64_t key = 0;
  COMMAND(CLIENT_CUSTOMMSG_SIMPLE_RAISE, key);
};

// ---- what is shown there

struct CutsceneBegins {
  std::string name;
  MESSAGE(SERVER_CUSTOMMSG_CUT_SCENES, name);
};
struct RunStep {  // of a rule, for him alone
  int32_t rule = 0, step = 0;
  std::vector<Variant> values;  // as the step takes them
  MESSAGE(SERVER_CUSTOMMSG_RUNNING_EXECUTE_ONLY, rule, step, values);
};
struct TellPlayer {
  std::string key;
  MESSAGE(SERVER_CUSTOMMSG_SERVER_MESSAGE, key);
};

struct SwitchLine {  // to another copy of the scene
  int32_t line = 0;
  COMMAND(CLIENT_CUSTOMMSG_SWITCH_LINE, line);
};

// ---- what the server says of events and their steps

struct SpringLeft {  // he is no longer at that place
  int32_t rule = 0, step = 0;
  MESSAGE(SERVER_CUSTOMMSG_SPRING_OUT_RANGE, rule, step);
};
struct SomebodyKilled {  // by him
  int64_t who = 0;
  MESSAGE(SERVER_CUSTOMMSG_KILL_ENTITY, who);
};
