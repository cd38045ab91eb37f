#pragma once  // To say how many of some kinds of things are meant, wherever they lie: ThingsOfAKind
#include "net/wire/said.h"

struct ThingsOfAKind {
  int32_t kind = 0;
  HowMany count;
  WIRE(kind, count);
};
