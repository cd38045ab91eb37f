#pragma once
#include "net/wire/said.h"
#include "records/rows.h"

// The vessels of souls that the player has woken.
struct Vessels : RecordOf<Vessels> {
  int32_t horcrux = 0;
  int32_t level = 0;                 // 0: it sleeps
  std::array<int32_t, 4> value{};    // its writing, in thousandths: of all that it gives, then of the three others
  RECORD("horcrux_rec", horcrux, level, value);
};

struct WakeVessel {
  int32_t vessel = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_ACTIVE_HORCRUX, vessel);
};
struct RaiseVessel {
  int32_t vessel = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_UPGRADE_HORCRUX, vessel);
};
struct WriteOnVessel {  // a line of its writing gets longer, whichever it likes
  int32_t vessel = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_HORCRUX_ENCHANTMENT, vessel);
};
struct VesselWritten {
  int32_t vessel = 0;
  MESSAGE(SERVER_CUSTOMMSG_HORCRUX_ENCHANTMENT, vessel);
};
struct ResolveShards {
  std::vector<ThingPlace> things;
  COMMAND(CLIENT_CUSTOMMSG_REQ_HORCRUX_STONE_RESOLVE, things);
};
