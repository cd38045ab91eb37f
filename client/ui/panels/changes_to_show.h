#pragma once
#include "platform/scene/manager.h"
#include "ui/panels/ui_base.h"

// What has changed that panels follow. It comes piece by piece, such as a ring and then what it adds; so each panel
// shows it once, at the end of the frame.
class ChangesToShow : public ManagerTemplate<ChangesToShow> {
 public:
  static void Note(const UIBase& panel, const Callback<void()>& show);
  static void ShowNow(const UIBase& panel);
  static void Forget(const UIBase& panel);  // it shows all anew, or has gone

 private:
  struct Change {
    const UIBase* panel;  // none: done
    Callback<void()> show;
    bool operator==(const Change&) const = default;
  };
  void OnLateUpdate() override;
  void Show(size_t index);

  std::vector<Change> changes_;
};
