#pragma once  // To say where the same thing costs the player less at the moment: WhereForLess
#include "tables/shops.h"

// 'Cheaper under "Today": 30 gold for one.' It knows all shops, and what is on sale for some days, as far as he can buy
// it now. "" when he has come to the right one.
std::string WhereForLess(const StoreCfg& offer);
