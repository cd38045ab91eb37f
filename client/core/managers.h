#pragma once
#include <string_view>

#include "base/variant.h"

// Managers by the name of their class, for whoever may not know them: a class that does not exist yet
// is passed over, and so is an operation that a manager does not offer as a HANDLER.
bool CreateManager(std::string_view className);  // false when it is there already, or cannot be
bool CallManager(std::string_view className, std::string_view operation, const PooledList& args = {});
