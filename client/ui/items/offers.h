#pragma once  // To say what a missing thing would cost before it is bought: ShowOffer
#include "ui/items/things.h"
#include "ui/widgets/shortcuts.h"

// What BuyMissing would take for one of them, as a currency and how much. Empty: no shop sells it to him now.
Things OfferFor(int item);
// Shows nothing for a thing that no shop sells him.
void ShowOffer(WidgetOf<SImage> coin, WidgetOf<Text> price, int item, int count = 1);
