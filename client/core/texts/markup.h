#pragma once  // To make what players have typed harmless within marked-up texts: PlainText
#include <string>

// A player's name brings neither colours nor links nor letters as tall as the screen.
std::string PlainText(std::string_view typed);
