#pragma once
#include "core/opening.h"

struct TellOfNextFunction {
  int function = 0;
  OPENS("FunctionHintPanel", function);
};

struct ShowNewFunction {
  int function = 0;
  OPENS("FunctionShowUIPanel", function);
};

struct FillTime {  // suggests things to do until the player has the level for the quest
  int task = 0;
  OPENS("FunctionGuidePanel", task);
};
