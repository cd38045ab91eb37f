#pragma once
#include "core/start/state_controller_manager.h"
#include "net/wire/server_messages.h"

// The game before the world: the player signs in, chooses a server, and chooses or makes a role. The
// server's list of roles leads on; it comes after the login, and anew whenever the roles have changed.
class LoginState : public IState {
 public:
  static void ChangeRole();  // out of the world, to another role of the account

  enum class LoginEnum { NormalLogin, ChangeRole };
  LoginEnum loginType = LoginEnum::NormalLogin;  // ChangeRole: signed in already, the list is asked for at once

 private:
  void Enter() override;
  void Exit() override;
  void OnConnected() override;  // signs in at the server

  void OnLoginSuccess(GameEventTypes, QuickVarList& args);
  void OnLoginFailed(GameEventTypes, QuickVarList& args);
  void OnEnterScene(GameEventTypes, QuickVarList& args);
  void ShowRoles(const std::vector<RoleInfo>& roles);
  void ShowRoleView(bool shown);

  Ref<Node> denglu, xz, loginCamera;  // the views of the login scene: before the login, and of the roles
};

using RoleList = Box<std::vector<RoleInfo>>;  // the argument of "ChooseRolePanel"

// The created role of that name is entered as soon as a list holds it. An empty name: none is.
void EnterWhenCreated(const std::string& name);
