#pragma once  // To refine worn wings: RefineWornWings
#include "net/wire/said.h"

struct RefineWornWings {
  COMMAND(CLIENT_CUSTOMMSG_WING_REFINE);
};
struct WingsRefined {
  MESSAGE(SERVER_CUSTOMMSG_WING_REFINE_COMPLETE);
};
