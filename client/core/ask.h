#pragma once  // To use what an operation of a panel or manager returns: AskPanel<bool>("GuidePanel", "is_have_city_guide")
#include "core/managers.h"
#include "core/panels.h"

// 0, "" or none where nobody has taken it.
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
