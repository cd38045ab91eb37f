#pragma once
#include "platform/scene/manager.h"
#include "ui/panels/ui_base.h"

// Collects changes that panels follow, and shows them at the end of the frame. Changes often come in parts, such as a
// ring and then its properties, but each panel needs to show them only once.
class ChangesToShow : public ManagerTemplate<ChangesToShow> {
 public:
  static void Note(const UIBase& panel, const Callback<void()>& show);
  static void ShowNow(const UIBase& panel);
  static void Forget(const UIBase& panel);  // for a panel that refreshes everything, or is gone

 private:
  struct Change {
    const UIBase* panel;  // none when the change has been shown
    Callback<void()> show;
    bool operator==(const Change&) const = default;
  };
  void OnLateUpdate() override;
  void Show(size_t index);

  std::vector<Change> changes_;
};
