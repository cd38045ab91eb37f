#pragma once
#include "ui/panel.h"

// What is asked for, what it gives, and how far the player is: of days on which something was paid, and of gold spent.
struct ProductDayUICellManifest {
  WIDGET(Text, desText);    // what is asked for,
  WIDGET(Text, desTime1);   // how far the player is,
  WIDGET(Text, desTime2);   // and today
  WIDGET(Rect, item);
  WIDGET(TriggerListener, gotoBtn);
  WIDGET(TriggerListener, exchangeBtn);
  WIDGET(Rect, reachTrans);
};
class ProductDayUICell : public CellOf<ProductDayUICellManifest> {};
