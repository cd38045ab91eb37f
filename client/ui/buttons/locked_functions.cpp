/*
 * Asks ButtonControllerManager by name through the generic manager calls, so the buttons don't
 * depend on its class.
 */
#include "ui/buttons/locked_functions.h"

#include "core/ask.h"

bool IsLocked(std::string_view panel, std::string_view button, bool tell) {
  return AskManager<bool>("ButtonControllerManager", "CheckBtnLocked", {std::string(panel), std::string(button), tell});
}
void ShowLocks(std::string_view panel) {
  CallManager("ButtonControllerManager", "InitBtnCtller", {std::string(panel)});
}
