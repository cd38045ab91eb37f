#pragma once  // To tell the server about a player's progress in the tutorial: SeeGuide, FinishGuide, SkipGuide
#include "net/wire/said.h"

struct SeeGuide {
  COMMAND(CLIENT_CUSTOMMSG_TRIGGER_GUIDE);
};
struct FinishGuide {
  COMMAND(CLIENT_CUSTOMMSG_COMPLETE_GUIDE);
};
struct SkipGuide {
  COMMAND(CLIENT_CUSTOMMSG_SKIP_GUIDE);
};
