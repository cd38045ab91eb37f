#pragma once  // To show the progress bar of an action that takes a moment: CurseBegins
#include "net/wire/said.h"

struct CurseBegins {
  int32_t length = 0;  // in milliseconds
  MESSAGE(SERVER_CUSTOMMSG_BEGIN_CURSE, length);
};
struct CurseEnds {
  MESSAGE(SERVER_CUSTOMMSG_END_CURSE);
};
