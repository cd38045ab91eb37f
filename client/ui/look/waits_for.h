#pragma once  // To hide a panel while others are open: "+ WaitsFor panels=TaskChatPanel" at the top of its sheet
#include "net/subscriptions.h"
#include "platform/scene/component.h"
#include "ui/panels/out_of_sight.h"

// The panel stays open, but hidden and paused. It is shown again when none of the others is open.
class WaitsFor : public Component {
 public:
  FIELD(std::vector<std::string>, panels);

 private:
  void OnCreate() override;
  void Look(std::string_view closed);  // `closed` is still among the open panels
  Subscriptions events_;
  OutOfSight self_;
};
