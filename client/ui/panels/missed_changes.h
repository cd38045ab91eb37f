#pragma once
#include <map>

#include "platform/scene/manager.h"
#include "ui/panels/ui_base.h"

// What changes while an open panel is hidden, it shows as soon as it is seen again.
class MissedChanges : public ManagerTemplate<MissedChanges> {
 public:
  static void Note(const UIBase& panel, const Callback<void()>& show);
  static void Tell(const UIBase& panel);
  static void Forget(const UIBase& panel);

 private:
  std::map<const UIBase*, CallbackList<>> missed_;
};
