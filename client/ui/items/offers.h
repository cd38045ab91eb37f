#pragma once  // To say what a missing thing would cost before it is bought: OfferFor
#include "ui/items/things.h"

// What BuyMissing would take for one of them, as a currency and how much. Empty: no shop sells it to him now.
Things OfferFor(int item);
