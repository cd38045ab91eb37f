#pragma once  // To remember a switch or a "don't ask again": KeptChoice("draws/keys") = true
#include <string>

// Lasts until the game ends or another account signs in. `first` is the value until the player chooses.
bool& KeptChoice(const std::string& name, bool first = false);
