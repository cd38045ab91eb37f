/*
 * Answers from two records of the player: one lists newly opened functions and whether they were
 * presented, the other the state of the functions' buttons. The table adds which ones are worth a
 * tip.
 */
#include "services/new_functions.h"

#include "net/net_object_manager.h"
#include "records/functions.h"
#include "tables/functions.h"
#include "tables/new_functions.h"

std::vector<int> NewFunctions::Pending() {
  std::vector<int> pending;
  for (const NewFunctionRows& news : NewFunctionRows::Of(MainPlayer()))
    if (news.function > 0 && news.shown == 0) pending.push_back(news.function);
  return pending;
}
bool NewFunctions::WasShown(int function) { return NewFunctionRows::Find(MainPlayer(), function)->shown == 1; }
int NewFunctions::Next() {
  for (const FunctionStates& state : FunctionStates::Of(MainPlayer())) {
    // Open functions skip the lookup. The first match in the record's order wins, whatever its
    // level.
    Row<ButtonControl> row = state.status != int(ButtonStatus::ButtonStatus_OK) ? FindFunction(state.button) : nullptr;
    if (row && row->RightTips == 1) return state.button;
  }
  return 0;
}
bool NewFunctions::IsAnyFlying() {
  return FunctionStates::Has(MainPlayer(), &FunctionStates::status, int(ButtonStatus::ButtonStatus_Fly));
}
bool NewFunctions::IsAnnounced(int function) {
  Row<ButtonControl> row = FindFunction(function);
  return row && row->NewFunID > 1;
}
