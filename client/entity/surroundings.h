#pragma once
#include "net/surroundings.h"

// What entities need from code above them: the camera, the controls and the account. The functions do nothing here. To
// implement them, derive a class and register it.
class PlayerView : public Object {
 public:
  using Family = PlayerView;
  static Ref<PlayerView> Get() { return MakeFound<PlayerView>(); }

  // How high the camera looks above the main player; 0: as high as for a walking player.
  virtual void SetLookAtHeight(float) {}
  virtual void WatchForObstacles(bool) {}  // looks for obstacles ahead of a flight, and reports them to it
  virtual void TurnBehindPlayer() {}
  virtual void EndWalkToTap() {}           // the player no longer walks to the point tapped on the ground
};

class PlayerLevels : public Object {
 public:
  using Family = PlayerLevels;
  virtual void OnLevel(NetObject&) {}  // called when the main player's level changes
};
