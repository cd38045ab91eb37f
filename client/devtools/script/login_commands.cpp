#include "core/panels.h"
#include "devtools/script/command.h"
#include "login/login_state.h"

// From the world to the choice of another role, as the settings do. Ends when the roles have come.
struct ChangeRoleCommand : ScriptCommand {
  Routine Run() override {
    LoginState::ChangeRole();
    Callback<bool()> come{this, [] { return bool(GetPanel("ChooseRolePanel")); }};
    co_await WaitFor("the roles have not come", 60, come);
  }
};
REGISTER_AS(ChangeRoleCommand, "script changerole");
