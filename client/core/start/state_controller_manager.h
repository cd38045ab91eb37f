#pragma once
#include <map>

#include "core/game_event_manager.h"

ENUM(StateEnum, VERSION = 0, LOGIN, WORLD);

// A state of the game, such as the login or the world. States are found by class name: REGISTER(LoginState);
class IState : public Object {
 public:
  using Family = IState;
  virtual void Enter() = 0;
  virtual void Exit() = 0;
  virtual void OnConnected() {}  // called on the LOGIN state even if another one is current; logs the player in
};

// Switches between the states of the game. It starts with LOGIN. Entering any map or instance switches to WORLD, and
// losing the connection switches back to LOGIN.
class StateControllerManager : public ManagerTemplate<StateControllerManager> {
 public:
  static Ref<IState> ChangeState(StateEnum state);  // leaves the current state, even if it is the same
  static Ref<IState> CurrentState();
  static bool IsIn(StateEnum state);
  static void ShowMsg(const std::string& message);  // lasting

 private:
  void InitManager() override;
  void OnFirstFrame() override;
  void OnDestroy() override;
  void OnConnected(GameEventTypes, QuickVarList&);
  void OnConnectFailed(GameEventTypes, QuickVarList&);

  std::map<StateEnum, Ref<IState>> states_;  // none for states whose class isn't part of the program
  StateEnum active_ = StateEnum::VERSION;
};
