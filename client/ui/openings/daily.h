#pragma once
#include "core/opening.h"

struct MakeUpFor {             // what he has missed
  std::string name;            // the key of its text
  int times = 0, price = 0;    // how often he may, and what it costs each time
  int currency = 0;            // 1: gold, 0: silver
  int activity = 0;
  int vipTimes = 0, vipPrice = 0;  // those that only VIPs have; the price in gold
  bool isVip = false;
  OPENS("RetrieveNumberPanel", name, times, price, currency, activity, vipTimes, vipPrice, isVip);
};
