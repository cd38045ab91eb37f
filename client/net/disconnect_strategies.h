#pragma once
#include "net/disconnected_manager.h"

// Returns one strategy for each place where the player can be. Strategies with equal priority are checked in this
// order.
std::vector<Ref<IDisconnected>> MakeDisconnectStrategies();
