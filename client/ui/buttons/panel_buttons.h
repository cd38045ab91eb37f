#pragma once  // To have a button that opens a screen: opens=RidingSelectPanel in the sheet
#include "ui/buttons/trigger_listener.h"

// `opens` is "SportsHallPanel(ArenaMainPanel)": the screen, and in brackets its arguments.
void OpenScreen(std::string_view opens);

// A button that opens a screen, as its sheet says. While the function is locked, a tap tells what unlocks it.
//
//   mounts: button "Mounts" opens=RidingSelectPanel
//   arena: button "Arena" opens=SportsHallPanel(ArenaMainPanel)
//
// It may also have a listener or a handler.
class PanelButton : public Component {
 public:
  FIELD(std::string, opens);

 private:
  void OnCreate() override { TriggerListener::Get(node)->AddListener(PointerKind::Click, {this, &PanelButton::Open}); }
  void Open(int, Ref<Node> button);
};
