#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "platform/scene/manager.h"

class UIBase;

// Looks at all that a played script comes by, without waiting for it: whatever has stood still for a few frames, in a
// state that nobody has judged yet, is judged as "check" does it. It is there once somebody has asked for it.
class ScreenWatch : public ManagerTemplate<ScreenWatch> {
 public:
  void Closes(const UIBase& panel);  // it must be up to date
  std::string Found();  // since the last question, a line each; "": nothing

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
  std::set<size_t> judged_;        // states
  std::set<std::string> known_;    // complaints
  std::string found_;
  bool isLooking_ = false;
};
