#pragma once
#include "net/net_object.h"

namespace GameTools {
// Computes a fight property with all bonuses: ((base + add) * (1 + mul) + totalAdd) * (1 + totalMul). Cuts the result
// to an integer after each step. Missing properties are ignored.
int GetFightPropertyInt(Ref<NetObject> object, std::string_view base, std::string_view add, std::string_view mul,
    std::string_view totalAdd, std::string_view totalMul);
}  // namespace GameTools
