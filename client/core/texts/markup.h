#pragma once  // To make text that players typed safe inside texts with markup: PlainText
#include <string>

// Keeps a player's name from adding colours, links or huge letters.
std::string PlainText(std::string_view typed);
