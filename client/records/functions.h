#pragma once  // To know what the server says of functions: FunctionStates, NewFunctionRows; that he has seen a new one: SeeNewFunction
#include "net/wire/said.h"
#include "records/rows.h"

// Which functions are open to the player: rows of "button_control_cfg", with their ButtonStatus.
struct FunctionStates : RecordOf<FunctionStates> {
  int32_t button = 0, status = 0;
  RECORD("ButtonControlRecord", button, status);
};

// Those that the server has announced, and whether he has been shown them.
struct NewFunctionRows : RecordOf<NewFunctionRows> {
  int32_t function = 0, shown = 0;
  RECORD("NewFunctionRecord", function, shown);
};

// Those that the server has switched off.
struct ShieldedFunctions : RecordOf<ShieldedFunctions> {
  int32_t button = 0;
  RECORD("FunctionShieldRecord", button);
};

struct SeeNewFunction {  // it has come to its place, and works from now on
  int32_t function = 0;
  COMMAND(CLIENT_OPEN_NEW_FUNCTION_SUCCESS, function);
};
