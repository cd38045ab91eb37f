#pragma once  // To say what an item on offer is good for: UseOf
#include <string>

// Returns the text of its tips, with the value for this player. For gear, returns the properties that it adds. "" if
// there is no such text.
std::string UseOf(int item);
