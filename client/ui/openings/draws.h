/*
 * Ties an activity, a price and a count to one panel.
 */
#pragma once
#include "core/opening.h"

struct BuyDraws {
  int activity = 0, price = 0, count = 0;
  OPENS("TimeDrawBuyPanel", activity, price, count);
};
