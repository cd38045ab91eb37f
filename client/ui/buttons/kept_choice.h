#pragma once  // To remember a switch or a "don't ask again" until the game ends: KeptChoice("draws/keys") = true
#include <string>

// `first` is the value until the player chooses.
bool& KeptChoice(const std::string& name, bool first = false);
