#pragma once
#include "platform/scene/node.h"

// The large countdown of debuffs. Each category has its own place, and only the newest debuff is shown.
class DebuffTimes {
 public:
  Refs<Node> slots;  // by category from 1 on; each with a slider

  void Begin(int buff);  // ignores buffs without a category or a "flow_time"
  void End(int buff);
  void EndAll();
  void Update();  // to be called every frame

 private:
  Ref<Node> slot_;  // none: nothing is shown
  int buff_ = 0;
  float passed_ = 0, total_ = 0;  // seconds
};
