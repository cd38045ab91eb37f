#pragma once
#include <string>

#include "sandbox/world/prices.h"

namespace sandbox {

// What the ways in which a player grows have in common.

Amounts CostOf(int consume);                   // of a row of "common_consume"; throws where there is none
Amounts AmountsOf(std::string_view things);    // "1001,2;1002,5"
std::string SystemValue(std::string_view domain, std::string_view key);  // of "system_cfg"

}  // namespace sandbox
