#pragma once
#include "core/opening.h"

struct BuyDraws {
  int activity = 0, price = 0, count = 0;
  OPENS("TimeDrawBuyPanel", activity, price, count);
};

struct SpendDrawPoints {
  int activity = 0;
  OPENS("PointsRedeemPanel", activity);
};

struct SeeDrawRanks {
  int activity = 0;
  OPENS("PrizeRankRecordsPanel", activity);
};

struct SeeDrawnPrizes {
  std::string lines;
  OPENS("PrizeCollectRecordsPanel", lines);
};
