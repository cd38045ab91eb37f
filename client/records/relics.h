#pragma once
#include "net/wire/said.h"
#include "records/rows.h"

// The player's relics, in their order. Empty until the first one is unlocked.
struct Relics : RecordOf<Relics> {
  int32_t active = 0;
  int32_t level = 0;
  int32_t exp = 0;
  int32_t skill = 0;
  RECORD("god_item_rec", active, level, exp, skill);
};

struct StopRelicWheel {
  int32_t angle = 0;  // in degrees
  COMMAND(CLIENT_CUSTOMMSG_REQ_GOD_STOP_ROT, angle);
};
struct WakeFirstRelic {
  COMMAND(CLIENT_CUSTOMMSG_REQ_GOD_ACTIVE_ONE);
};
struct WakeThirdRelic {
  COMMAND(CLIENT_CUSTOMMSG_REQ_GOD_ACTIVE_THREE);
};
struct RaiseRelic {
  int32_t relic = 0;  // its row
  COMMAND(CLIENT_CUSTOMMSG_REQ_GOD_RAISE, relic);
};
struct WearRelic {
  int32_t relic = 0;  // counted from 1
  COMMAND(CLIENT_CUSTOMMSG_REQ_GOD_WEAR, relic);
};
