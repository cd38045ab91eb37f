#pragma once  // To know when a timer of an instance is over, by its key: RunningTimer
#include <optional>

#include "core/config/config_manager.h"
#include "records/instances.h"
#include "ui/panels/ui_base.h"

class RuleCfg;

// The timers that the server has begun in an instance. Each is an "op_timer" of the event's rule: how long it takes,
// and in its "raise" the texts that count down, with the place where they stand: "key,place" or
// "key,place,Panel/place". The first is for the last minute, the second for the time before.
struct TimerRun {
  int length = 0;     // milliseconds
  int64_t start = 0;  // by the server's clock
  int64_t End() const { return start + length; }
};
std::optional<TimerRun> RunningTimer(std::string_view key);

// Shows them in the places of a panel, and tells it of each that is over.
class CloneTimers {
 public:
  CloneTimers(UIBase& panel, Callback<void()> onEnd) : panel_(panel), onEnd_(std::move(onEnd)) {}
  void ShowAll();
  void Show(const Timers& timer);
  void Update();  // every frame

 private:
  struct Running {
    Weak<Node> own, other;
    std::string seconds, minutes;  // the text of the last minute, and of the time before
    bool beats = false;            // with the seconds
    int64_t end = 0, shown = -1;
  };
  UIBase& panel_;
  Callback<void()> onEnd_;
  std::vector<Running> running_;
};
