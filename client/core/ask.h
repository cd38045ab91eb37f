#pragma once  // To use what an operation of a panel or manager returns: AskPanel<bool>("GuidePanel", "ShowsSteps")
#include "core/managers.h"
#include "core/panels.h"

// 0, "" or none where nobody has taken it.
template <class T> T AskPanel(std::string_view panel, std::string_view operation, const PooledList& args = {}) {
  return CallPanel(panel, operation, args) ? ArgumentAs<T>(args->GetVariant(args->Count() - 1)) : T();
}
template <class T> T AskManager(std::string_view className, std::string_view operation, const PooledList& args = {}) {
  return CallManager(className, operation, args) ? ArgumentAs<T>(args->GetVariant(args->Count() - 1)) : T();
}
