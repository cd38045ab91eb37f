/*
 * Holds one object per game state and moves between them by calling Exit on the old one and Enter
 * on the new one. The first frame enters VERSION, whose Enter goes straight on to LOGIN. Events of
 * the server connection reach the login state or close the loading panel with a message.
 */
#include "core/start/state_controller_manager.h"

#include "core/panels.h"
#include "core/texts/language.h"

REGISTER(StateControllerManager);

// The state before the game has begun. Goes on to the login.
class CheckVersionState : public IState {
  void Enter() override { StateControllerManager::ChangeState(StateEnum::LOGIN); }
  void Exit() override {}
};
REGISTER(CheckVersionState);

void StateControllerManager::InitManager() {
  states_[StateEnum::VERSION] = New<CheckVersionState>();
  // The entry is null if the program has no class of this name, so the methods below test a state
  // before they call it.
  states_[StateEnum::LOGIN] = MakeByName<IState>("LoginState");
  states_[StateEnum::WORLD] = MakeByName<IState>("WorldState");
  GameEventManager::RegisterEvent(GameEventTypes::ConnectedToServer, {this, &StateControllerManager::OnConnected});
  GameEventManager::RegisterEvent(
      GameEventTypes::ConnectServerFailed, {this, &StateControllerManager::OnConnectFailed});
}
void StateControllerManager::OnFirstFrame() {
  if (Ref<IState> state = states_[active_]) state->Enter();
}
void StateControllerManager::OnDestroy() {
  GameEventManager::UnregisterEvent(GameEventTypes::ConnectedToServer, {this, &StateControllerManager::OnConnected});
  GameEventManager::UnregisterEvent(
      GameEventTypes::ConnectServerFailed, {this, &StateControllerManager::OnConnectFailed});
}

Ref<IState> StateControllerManager::ChangeState(StateEnum state) {
  Ref<StateControllerManager> self = Instance();
  // Exit runs before Enter even if both are the same object: WorldState would otherwise remove the
  // handler it has just added.
  if (Ref<IState> before = self->states_[self->active_]) before->Exit();
  // Set before Enter, because Enter may change the state again, as CheckVersionState does. The
  // outer call then still returns the state it entered itself.
  self->active_ = state;
  Ref<IState> now = self->states_[state];
  if (now) now->Enter();
  return now;
}
Ref<IState> StateControllerManager::CurrentState() {
  Ref<StateControllerManager> self = Existing();
  return self ? self->states_[self->active_] : nullptr;
}
bool StateControllerManager::IsIn(StateEnum state) {
  Ref<StateControllerManager> self = Existing();
  return self && self->active_ == state;
}

void StateControllerManager::ShowMsg(const std::string& message) {
  DestroyPanel("LoadingPanel");
  OpenPanel("MessagePanel", UILAYER::NORMAL, {message});
}

void StateControllerManager::OnConnected(GameEventTypes, QuickVarList&) {
  if (Ref<IState> login = states_[StateEnum::LOGIN]) login->OnConnected();
}
void StateControllerManager::OnConnectFailed(GameEventTypes, QuickVarList&) {
  DestroyPanel("LoadingPanel");
  GameItemUtil::ShowSystemMessageByLanguage("system_91000021");
}
