#pragma once  // To know which functions have just opened, and which one is next: NewFunctions
#include <vector>

// What the player's records say about functions that have just opened, and about the next one to come. Their
// tables are in tables/new_functions.h; all ids are those of "button_control_cfg".
namespace NewFunctions {
std::vector<int> Pending();      // not presented yet, in their order
bool WasShown(int function);
int Next();                      // that players are told about before it opens; 0: none
bool IsAnyFlying();              // one is open as soon as its icon has flown to its place
bool IsAnnounced(int function);  // others wait until it has been presented
}  // namespace NewFunctions
