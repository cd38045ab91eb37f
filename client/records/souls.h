#pragma once  // To raise or dissolve souls, and train the spirit: RaiseSoul, ResolveSouls
#include "net/wire/said.h"

struct RaiseSoul {
  int32_t bag = 0;  // the box of worn souls
  ThingPlace soul;
  COMMAND(CLIENT_CUSTOMMSG_UPDATE_SOUL, bag, soul);
};
struct SoulRaised {
  int32_t place = 0;
  MESSAGE(SERVER_CUSTOMMSG_SOUL_UPGRADE_RESULT, place);
};

struct ResolveSoul {
  int32_t bag = 0;
  ThingPlace soul;
  COMMAND(CLIENT_CUSTOMMSG_RESOLVE_SOUL, bag, soul);
};
struct ResolveSouls {
  std::vector<ThingPlace> things;
  COMMAND(CLIENT_CUSTOMMSG_RESOLVE_ALL_SOUL, things);
};
struct SwitchSoulResolving {
  COMMAND(CLIENT_CUSTOMMSG_CHANGE_AUTO_RESOLVE);
};  // turns automatic dissolving on or off
struct ResolveSoulsUpTo {
  int32_t color = 0;  // 1 to 4
  COMMAND(CLIENT_CUSTOMMSG_FIX_AUTO_RESOLVE_MS_COLOR, color);
};

struct TrainSpirit {
  COMMAND(CLIENT_CUSTOMMSG_REQ_EQUIQ_SPIRIT);
};
