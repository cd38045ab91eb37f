#pragma once
#include "platform/scene/component.h"

// Starts the game after the updater: loads all tables behind the loading panel, then creates the managers in a fixed
// order. The updater activates its node.
class GameLauncher : public Component {
 public:
  FIELD(float, SyncInterval, 0.2f);  // seconds between reports of the player's movement to the server

 private:
  void OnCreate() override;
  void OnUpdate() override;
  bool launcherFinish_ = false;
};
