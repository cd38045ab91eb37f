#pragma once
#include <map>

#include "core/game_event_manager.h"

ENUM(StateEnum, VERSION = 0, LOGIN, WORLD);

// What the game is about at the moment: signing in, or the world. The class of a state is found by
// its name: REGISTER(LoginState);
class IState : public Object {
 public:
  using Family = IState;
  virtual void Enter() = 0;
  virtual void Exit() = 0;
  virtual void OnConnected() {}  // of the LOGIN state, whichever is current: signs in
};

// Holds the current state. With its first frame the game goes to LOGIN; the scene manager changes to
// WORLD for every scene of the world, and a lost connection leads back.
class StateControllerManager : public ManagerTemplate<StateControllerManager> {
 public:
  static Ref<IState> ChangeState(StateEnum state);  // leaves the current one, even when it is the same
  static Ref<IState> CurrentState();
  static bool IsIn(StateEnum state);
  static void ShowMsg(const std::string& message);  // lasting

 private:
  void InitManager() override;
  void OnFirstFrame() override;
  void OnDestroy() override;
  void OnConnected(GameEventTypes, QuickVarList&);
  void OnConnectFailed(GameEventTypes, QuickVarList&);

  std::map<StateEnum, Ref<IState>> states_;  // a state may be none: its room does not exist yet
  StateEnum active_ = StateEnum::VERSION;
};
