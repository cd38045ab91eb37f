#pragma once  // To ask a manager something that your room doesn't know: CallManager
#include <string_view>

#include "base/operation.h"

// Managers by the name of their class, for whoever may not know them: one that is not there yet is passed over.
// It declares with OPERATION what others may call; one that lacks it is told in the log.
bool CreateManager(std::string_view className);  // false when it is there already, or cannot be
bool CallManager(std::string_view className, std::string_view operation, const PooledList& args = {});
