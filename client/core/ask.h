#pragma once  // To get the result of a panel's operation: AskPanel<bool>("GuidePanel", "is_have_city_guide")
#include "core/managers.h"
#include "core/panels.h"

// Returns 0, "" or none if the panel isn't open or doesn't know the operation.
template <class T>
T AskPanel(std::string_view panel, std::string_view operation, const PooledList& args = {}) {
  const int asked = args->Count();
  return CallPanel(panel, operation, args) ? ArgumentAs<T>(args->GetVariant(asked)) : T();
}
template <class T>
T AskManager(std::string_view manager, std::string_view operation, const PooledList& args = {}) {
  const int asked = args->Count();
  return CallManager(manager, operation, args) ? ArgumentAs<T>(args->GetVariant(asked)) : T();
}
