#pragma once  // A switch or a "don't ask again" of the player that holds until the game ends: KeptChoice("draws/keys") = true
#include <string>

// `first` is what holds until the player chooses.
bool& KeptChoice(const std::string& name, bool first = false);
