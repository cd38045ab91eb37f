#pragma once
#include "net/surroundings.h"

// What entities ask of the rooms above them: the view and the controls of the player, and his account.
// A game without those rooms does without. The room that knows better derives a class and registers it.
class PlayerView : public Object {
 public:
  using Family = PlayerView;
  static Ref<PlayerView> Get() { return MakeFound<PlayerView>(); }

  virtual void SetLookAtHeight(float) {}   // where it looks, above the main player; 0: as at a walker
  virtual void WatchForObstacles(bool) {}  // ahead of a flight, which is then told of them
  virtual void TurnBehindPlayer() {}
  virtual void EndWalkToTap() {}           // he no longer walks because the ground was tapped
};

class PlayerLevels : public Object {
 public:
  using Family = PlayerLevels;
  virtual void OnLevel(NetObject&) {}  // the main player has a new one
};
