#pragma once  // To know which functions have just opened and which one opens next: NewFunctions
#include <vector>

// Reads from the player's records which functions have just opened, and which one is next. The tables are in
// tables/new_functions.h. All IDs are those of "button_control_cfg".
namespace NewFunctions {
std::vector<int> Pending();  // opened but not yet presented, in order
bool WasShown(int function);
int Next();  // the next function to advertise before it opens; 0: none
bool IsAnyFlying();  // true while a function's icon flies to its place; the function opens after that
bool IsAnnounced(int function);  // true for functions that are presented when they open
}  // namespace NewFunctions
