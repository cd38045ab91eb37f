#pragma once  // To say what a thing on offer is good for: UseOf
#include <string>

// As its tips say it, and what it is worth to this player; of what is worn its gains. "" for what has no such text.
std::string UseOf(int item);
