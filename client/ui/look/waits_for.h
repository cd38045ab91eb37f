#pragma once  // To keep a panel out of sight while others are open: "+ WaitsFor panels=TaskChatPanel" at the top of its sheet
#include "net/subscriptions.h"
#include "platform/scene/component.h"
#include "ui/panels/out_of_sight.h"

// The panel is open all the same. Out of sight its time stands, and it is seen as soon as none of the others is open.
class WaitsFor : public Component {
 public:
  FIELD(std::vector<std::string>, panels);

 private:
  void OnCreate() override;
  void Look(std::string_view closed);  // it is still among the open ones
  Subscriptions events_;
  OutOfSight self_;
};
