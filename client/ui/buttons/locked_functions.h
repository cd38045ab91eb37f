#pragma once  // To know whether a button's function is unlocked, and to tell the player why not: IsLocked
#include <string_view>

// Returns true if the button `button` of a panel is still locked. With `tell`, the player reads what will unlock it.
// Without a ButtonControllerManager, everything is unlocked.
//
//   if (!IsLocked(uiName, button->name)) OpenPanel("ForgePanel");
bool IsLocked(std::string_view panel, std::string_view button, bool tell = true);
void ShowLocks(std::string_view panel);  // hides or locks those buttons of an open panel that aren't unlocked yet
