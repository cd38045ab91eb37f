#pragma once
#include "core/start/state_controller_manager.h"
#include "net/wire/server_messages.h"

// The state of the game before the world. The player signs in, chooses a server, and chooses or creates a character.
// The server sends the list of characters after the login, and whenever it has changed.
class LoginState : public IState {
 public:
  static void ChangeRole();  // leaves the world to choose another character

  enum class LoginEnum { NormalLogin, ChangeRole };
  LoginEnum loginType = LoginEnum::NormalLogin;  // ChangeRole: already signed in, so the list is requested at once

 private:
  void Enter() override;
  void Exit() override;
  void OnConnected() override;  // signs in at the server

  void OnLoginSuccess(GameEventTypes, QuickVarList& args);
  void OnLoginFailed(GameEventTypes, QuickVarList& args);
  void OnEnterScene(GameEventTypes, QuickVarList& args);
  void ShowRoles(const std::vector<RoleInfo>& roles);
  void ShowRoleView(bool shown);

  // The nodes of the login scene for the login, for the characters, and their camera.
  Ref<Node> signIn_, xz_, loginCamera_;
};

using RoleList = Box<std::vector<RoleInfo>>;  // the argument of "ChooseRolePanel"

// Enters the world with the new character `name` when a list contains it. An empty name cancels that.
void EnterWhenCreated(const std::string& name);
