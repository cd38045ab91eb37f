#pragma once  // To know when a timer of an instance ends, by its key: RunningTimer
#include <optional>

#include "core/config/config_manager.h"
#include "records/instances.h"
#include "ui/panels/ui_base.h"

class RuleCfg;

// The timers that the server has started in an instance. Each is an "op_timer" in the event's rule. It has a duration,
// and two texts in its "raise": the first for the last minute, the second for the time before. A text is written with
// its place: "key,place" or "key,place,Panel/place".
struct TimerRun {
  int length = 0;     // in milliseconds
  int64_t start = 0;  // by the server's clock
  int64_t End() const { return start + length; }
};
std::optional<TimerRun> RunningTimer(std::string_view key);

// Shows the timers in the places of a panel, and tells the panel when one ends.
class CloneTimers {
 public:
  CloneTimers(UIBase& panel, Callback<void()> onEnd) : panel_(panel), onEnd_(std::move(onEnd)) {}
  void ShowAll();
  void Show(const Timers& timer);
  void Update();  // call it every frame

 private:
  struct Running {
    Weak<Node> own, other;
    std::string seconds, minutes;  // the text of the last minute, and of the time before
    bool beats = false;            // pulses every second
    int64_t end = 0, shown = -1;
  };
  UIBase& panel_;
  Callback<void()> onEnd_;
  std::vector<Running> running_;
};
