#pragma once  // Old main screen: the game opens CityRoleUIPanel and those beside it, see client/hud/README.md
#include "net/subscriptions.h"

// How far the player is with the ring that he is winning now, by his RingProgress.
class RingBar : public Object {
 public:
  void SetUp(const Ref<Node>& bar, const Ref<Node>& effect);
  void Begin();
  void Show(bool show);  // as soon as he has one
  void Follow();         // to where it is won

 private:
  void OnRecord(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&);
  void Draw();
  void Fly();  // stars, one after the other
  void OnThreeStarsFinished();
  void OnLastStarsFinished();

  Ref<Node> bar_, effect_;
  bool isMeant_ = true;  // to be shown
  int m_taskCJGID_ = 0;  // 0: none
  Subscriptions changes_;
};
