#pragma once  // To say what a missing thing would cost before it is bought: ShowOffer
#include "things/things.h"
#include "ui/widgets/shortcuts.h"

// What BuyMissing would take until he has so many, as a currency and how much; for one of them, when he has enough.
// Also when he can't pay it. Empty: no shop sells it to him.
Things OfferFor(int item, int need = 1);
// Shows nothing for a thing that no shop sells him.
void ShowOffer(WidgetOf<SImage> coin, WidgetOf<Text> price, int item, int need = 1);
