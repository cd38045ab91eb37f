#pragma once  // To know which functions of the game are open: FunctionStates
// To know which functions have just opened: NewFunctionRows, SeeNewFunction
#include "net/wire/said.h"
#include "records/rows.h"

// The functions of the player: rows of "button_control_cfg", with their ButtonStatus.
struct FunctionStates : RecordOf<FunctionStates> {
  int32_t button = 0, status = 0;
  RECORD("ButtonControlRecord", button, status);
};

// Functions that the server has announced, and whether the client has shown them.
struct NewFunctionRows : RecordOf<NewFunctionRows> {
  int32_t function = 0, shown = 0;
  RECORD("NewFunctionRecord", function, shown);
};

// Functions that the server has switched off.
struct ShieldedFunctions : RecordOf<ShieldedFunctions> {
  int32_t button = 0;
  RECORD("FunctionShieldRecord", button);
};

struct SeeNewFunction {  // the icon has reached its place; the function works from now on
  int32_t function = 0;
  COMMAND(CLIENT_OPEN_NEW_FUNCTION_SUCCESS, function);
};
