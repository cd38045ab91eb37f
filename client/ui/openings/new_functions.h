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

struct FillTime {  // until he has the level for it
  int task = 0;
  OPENS("FunctionGuidePanel", task);
};
