#pragma once
#include "net/disconnected_manager.h"

// One for each place where the player can be, in the order in which equal priorities are asked.
std::vector<Ref<IDisconnected>> MakeDisconnectStrategies();
