#pragma once  // To have a button that opens a screen: opens=RidingSelectPanel in the sheet
#include "ui/buttons/trigger_listener.h"

void OpenScreen(std::string_view opens);  // "SportsHallPanel(ArenaMainPanel)", with values for the screen in brackets

// A button that opens a screen, as its sheet says. As long as the function is not open yet, it tells what opens it.
//
//   mounts: button "Mounts" opens=RidingSelectPanel
//   arena: button "Arena" opens=SportsHallPanel(ArenaMainPanel)
//
// It may have a listener or a handler as well.
class PanelButton : public Component {
 public:
  FIELD(std::string, opens);

 private:
  void OnCreate() override { TriggerListener::Get(node)->AddListener(PointerKind::Click, {this, &PanelButton::Open}); }
  void Open(int, Ref<Node> button);
};
