#pragma once  // To call a manager that your folder may not include: CallManager
#include <string_view>

#include "base/operation.h"

// Calls managers by class name. They declare their operations with OPERATION. If the manager doesn't exist yet, nothing
// happens. If it lacks the operation, the log says so.
bool CreateManager(std::string_view className);  // false if it exists already or can't be created
bool CallManager(std::string_view className, std::string_view operation, const PooledList& args = {});
