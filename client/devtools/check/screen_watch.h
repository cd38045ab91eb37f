#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "platform/scene/manager.h"

class UIBase;

// Checks all screens that a script passes, like the command "check" does, but without waiting. A screen is checked when
// it hasn't changed for a few frames, once for each state. Enabled by its first use.
class ScreenWatch : public ManagerTemplate<ScreenWatch> {
 public:
  void Closes(const UIBase& panel);  // reports texts that were out of date
  std::string Found();  // returns new faults since the last call, one per line, or ""

 private:
  void InitManager() override;
  void OnDestroy() override;
  void OnLateUpdate() override { Look(); }
  void Look();
  struct Pace {
    size_t state = 0;
    int frames = 0;
  };
  void Judge(const Ref<Node>& panel);
  void ShowOnceMore(const UIBase& panel);
  void Tell(const UIBase& panel, const std::string& complaint);

  std::map<const Node*, Pace> paces_;
  std::set<size_t> judged_;  // hashes of states
  std::set<std::string> known_;  // complaints
  std::string found_;
  bool isLooking_ = false;
};
