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

// Shows them in the places of a panel.
class CloneTimers {
 public:
  explicit CloneTimers(UIBase& panel) : panel_(panel) {}
  void ShowAll();
  void Show(const Timers& timer);
  void Update();  // every frame: some texts beat with the seconds

 private:
  struct Beating {
    Weak<Node> place;
    int64_t end;
  };
  UIBase& panel_;
  std::vector<Beating> beating_;
};
