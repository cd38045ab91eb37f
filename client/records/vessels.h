#pragma once
#include "net/wire/said.h"
#include "records/rows.h"

// The charms of the player.
struct Vessels : RecordOf<Vessels> {
  int32_t horcrux = 0;
  int32_t level = 0;                 // 0: not unlocked yet
  // The writing, in thousandths: the share added to all bonuses, then the shares of the three special bonuses.
  std::array<int32_t, 4> value{};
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
struct WriteOnVessel {  // improves a random line of the writing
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
