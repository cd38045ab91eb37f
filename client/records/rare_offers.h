#pragma once  // To know what the player has found in the trader's chest: RareOffers
#include "records/rows.h"

struct RareOffers : RecordOf<RareOffers> {
  int32_t offer = 0, unused = 0, item = 0, count = 0, price = 0, bought = 0, rare = 0;
  RECORD("RareItemRec", offer, unused, item, count, price, bought, rare);
};
