#include "devtools/script/command.h"
#include "login/login_state.h"

// From the world to the choice of another role, as the settings do.
struct ChangeRoleCommand : ScriptCommand {
  Routine Run() override {
    LoginState::ChangeRole();
    co_await NextFrame();
  }
};
REGISTER_AS(ChangeRoleCommand, "script changerole");
