#pragma once  // To know what a button costs, as SpendOnClick or PricedAt has said: PriceAt
#include "tables/things.h"

Things PriceAt(const Ref<Node>& button);  // nothing for one that is free, or has no price
