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
