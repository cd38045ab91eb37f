#pragma once
#include "platform/scene/component.h"

// The bridge from the updater to the game: loads every table behind the loading panel, then creates
// all managers in their fixed order. Its node is switched on by the updater.
class GameLauncher : public Component {
 public:
  FIELD(float, SyncInterval, 0.2f);  // seconds between two reports of the player's movement

 private:
  void OnCreate() override;
  void OnUpdate() override;
  bool launcherFinish_ = false;
};
