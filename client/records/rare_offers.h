#pragma once  // To pay for new offers in the trader's chest: RerollOffers
// To know what it offers the player now: RareOffers
#include "net/wire/said.h"
#include "records/rows.h"

struct RareOffers : RecordOf<RareOffers> {
  int32_t offer = 0, unused = 0, item = 0, count = 0, price = 0, bought = 0, rare = 0;
  RECORD("RareItemRec", offer, unused, item, count, price, bought, rare);
};

struct RerollOffers {
  int32_t activity = 0, times = 0;  // `times` is 1 or 10
  COMMAND(CLIENT_CUSTOMMSG_NEW_ACTIVITY_RARE_ITEM_LOTTERY_REFRESH, activity, times);
};
struct BuyRareOffer {
  int32_t activity = 0, offer = 0;
  COMMAND(CLIENT_CUSTOMMSG_NEW_ACTIVITY_RARE_ITEM_LOTTERY_BUY, activity, offer);
};
