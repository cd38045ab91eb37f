#pragma once  // To have something go on that a lost connection has broken off: derive from BrokenOff, and REGISTER it
#include "core/game_event_manager.h"
#include "net/surroundings.h"

// Everything on the screen ends with the scene, and whoever comes back enters his scene anew. What only the client
// knew of it would be gone:
//
//   class OpenLetter : public BrokenOff {
//     void Keep() override { text_ = ... }  // the connection has just been lost, and all is still there
//     void GoOn() override { ... }          // the same role is back in the same scene, and has heard how all stands
//   };
//   REGISTER(OpenLetter);
//
// One who is elsewhere when he comes back, or another one, begins anew.
class BrokenOff : public Object {
 public:
  using Family = BrokenOff;
  virtual void Keep() = 0;
  virtual void GoOn() = 0;
  // He sees that scene again, and may do something else before GoOn: whatever moves him keeps his Wish here.
  virtual void ComesBack() {}
  virtual void GiveUp() {}  // he is elsewhere, or another one has come
  virtual bool IsLast() const { return false; }  // it lies above what the others bring back
};

class WayBack : public ManagerTemplate<WayBack> {
 public:
  // The player has come back to this scene, and not left it since: what would begin with the scene had begun already.
  static bool IsBack() { return Instance()->isBack_; }
  // His connection is lost, and he isn't back yet: what closes now has not been left by him.
  static bool IsUnderWay() { return Instance()->role_ != 0; }

 private:
  void InitManager() override;
  void OnDisconnected(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&);
  void OnMainUIReady(GameEventTypes, QuickVarList&);
  Routine GoOnOnceTold();

  Ref<GameStages> stages_;
  std::vector<Ref<BrokenOff>> all_;
  int64_t role_ = 0;  // who has lost his connection; 0: nobody, or he is back
  int scene_ = 0;  // and where
  bool isThere_ = false, isBack_ = false;
};
