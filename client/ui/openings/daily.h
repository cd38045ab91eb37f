#pragma once
#include "core/opening.h"

struct MakeUpFor {             // rewards that the player has missed
  std::string name;            // a key of a text
  int times = 0, price = 0;    // how many can be bought, and the price of each
  int currency = 0;            // 1: gold, 0: silver
  int activity = 0;
  int vipTimes = 0, vipPrice = 0;  // further ones for VIPs only, and their price in gold
  bool isVip = false;
  OPENS("RetrieveNumberPanel", name, times, price, currency, activity, vipTimes, vipPrice, isVip);
};
