#include "core/panels.h"
#include "devtools/script/command.h"
#include "login/login_state.h"

// Leaves the world to choose another character, like the button in the settings. Ends when the characters are loaded.
struct ChangeRoleCommand : ScriptCommand {
  Routine Run() override {
    LoginState::ChangeRole();
    Callback<bool()> come{this, [] { return bool(GetPanel("ChooseRolePanel")); }};
    co_await WaitFor("the list of characters has not arrived", 60, come);
  }
};
REGISTER_AS(ChangeRoleCommand, "script changerole");
