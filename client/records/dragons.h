/*
 * Holds the state of dragons as rows, and the commands that act on one dragon or on a list of
 * crystals.
 */
#pragma once
#include "net/wire/said.h"
#include "records/kinds.h"
#include "records/rows.h"

// All dragons, including those that aren't unlocked yet.
struct Dragons : RecordOf<Dragons> {
  int32_t dragon = 0;
  int32_t level = 0;
  // Check this too: a row exists even for a locked dragon.
  int32_t unlocked = 0;
  RECORD("dragon_rec", dragon, level, unlocked);
};

struct WakeDragon {
  int32_t dragon = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_DRAGON_DEBLOCKING, dragon);
};
struct RaiseDragon {
  int32_t dragon = 0;
  COMMAND(CLIENT_CUSTOMMSG_REQ_DRAGON_BREED, dragon);
};
struct ResolveCrystals {
  // Starts empty; one command can carry several entries.
  std::vector<ThingsOfAKind> crystals;
  COMMAND(CLIENT_CUSTOMMSG_REQ_DECOMPOSE_LONGJING, crystals);
};
