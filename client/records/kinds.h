#pragma once  // To count some kinds of items in all containers together: ThingsOfAKind
#include "net/wire/said.h"

struct ThingsOfAKind {
  int32_t kind = 0;
  HowMany count;
  WIRE(kind, count);
};
