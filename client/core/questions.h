#pragma once  // To know what an operation of a panel or manager answers: AskPanel<bool>("GuidePanel", "ShowsSteps")
#include "core/managers.h"
#include "core/panels.h"

// What it returns, see base/operation.h. Where nobody takes the question, it is 0, "" or none.
template <class T> T AskPanel(std::string_view panel, std::string_view operation, const PooledList& args = {}) {
  const int asked = args->Count();
  return CallPanel(panel, operation, args) ? ArgumentAs<T>(args->GetVariant(asked)) : T();
}
template <class T> T AskManager(std::string_view manager, std::string_view operation, const PooledList& args = {}) {
  const int asked = args->Count();
  return CallManager(manager, operation, args) ? ArgumentAs<T>(args->GetVariant(asked)) : T();
}
