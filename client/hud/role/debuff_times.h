#pragma once
#include "platform/scene/node.h"

// The large countdown of what harms the player. There is a place for each category of it, and only the newest is shown.
class DebuffTimes {
 public:
  Refs<Node> slots;  // by category, from 1 on; each with a slider

  void Begin(int buff);  // nothing for one that has no category or no "flow_time"
  void End(int buff);
  void EndAll();
  void Update();  // every frame

 private:
  Ref<Node> slot_;  // none: nothing is shown
  int buff_ = 0;
  float passed_ = 0, total_ = 0;  // seconds
};
