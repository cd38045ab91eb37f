#pragma once
#include "net/net_object.h"

namespace GameTools {
// A property of a fighter with all that raises it: ((base + add) * (1 + mul) + totalAdd) * (1 + totalMul),
// cut to a whole number after each step. What the object does not have is left out.
int GetFightPropertyInt(Ref<NetObject> object, std::string_view base, std::string_view add, std::string_view mul,
    std::string_view totalAdd, std::string_view totalMul);
}  // namespace GameTools
