#pragma once  // To raise or dissolve runes: RaiseRune, ResolveRunes
#include "net/wire/said.h"

struct RaiseRune {
  int32_t bag = 0;  // the box of worn runes
  ThingPlace rune;
  COMMAND(CLIENT_CUSTOMMSG_UPDATE_MS, bag, rune);
};
struct RuneRaised {
  int32_t place = 0;
  MESSAGE(SERVER_CUSTOMMSG_MS_UPGRADE_RESULT, place);
};
struct ResolveRunes {
  std::vector<ThingPlace> things;
  COMMAND(CLIENT_CUSTOMMSG_RESOLVE_MS, things);
};
struct RunesResolved {
  MESSAGE(SERVER_CUSTOMMSG_RUNE_RESOLVE_SUCCEED);
};
