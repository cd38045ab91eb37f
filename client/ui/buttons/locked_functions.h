#pragma once  // To know whether the function of a button is open yet, and to tell why not: IsLocked
#include <string_view>

// Whether the game still keeps a button of a panel from the player, by the button's name. With `tell` he reads
// what will open it. The manager that knows is asked by name; as long as there is none, all is open.
//
//   if (!IsLocked(uiName, button->name)) OpenPanel("ForgePanel");
bool IsLocked(std::string_view panel, std::string_view button, bool tell = true);
void ShowLocks(std::string_view panel);  // hides or locks the buttons of an open panel that are not open yet
