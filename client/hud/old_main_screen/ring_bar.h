#pragma once  // Old main screen: the game opens CityRoleUIPanel and those beside it, see client/hud/README.md
#include "net/subscriptions.h"

// The player's progress towards the next ring, from the record RingProgress.
class RingBar : public Object {
 public:
  void SetUp(const Ref<Node>& bar, const Ref<Node>& effect);
  void Begin();
  void Show(bool show);  // only visible while there is a ring to win
  void Follow();         // leads the player to where the ring is won

 private:
  void OnRecord(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&);
  void Draw();
  void Fly();  // lets stars fly one by one
  void OnThreeStarsFinished();
  void OnLastStarsFinished();

  Ref<Node> bar_, effect_;
  bool isMeant_ = true;  // Show was called with true
  int taskCJGID_ = 0;  // the ring; 0: none
  Subscriptions changes_;
};
