#include "ui/buttons/locked_functions.h"

#include "core/managers.h"

// The answer stands behind the question.
bool IsLocked(std::string_view panel, std::string_view button, bool tell) {
  PooledList question{std::string(panel), std::string(button), tell};
  return CallManager("ButtonControllerManager", "CheckBtnLocked", question) && question->GetBool(3);
}
void ShowLocks(std::string_view panel) {
  CallManager("ButtonControllerManager", "InitBtnCtller", {std::string(panel)});
}
