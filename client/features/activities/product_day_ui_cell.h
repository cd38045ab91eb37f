#pragma once
#include "ui/panel.h"

// A row with a goal, its reward and the player's progress. Used for days with a payment, and for gold spent.
struct ProductDayUICellManifest {
  WIDGET(Text, desText);    // the goal
  WIDGET(Text, desTime1);   // the progress
  WIDGET(Text, desTime2);   // today's progress
  WIDGET(Rect, item);
  WIDGET(TriggerListener, gotoBtn);
  WIDGET(TriggerListener, exchangeBtn);
  WIDGET(Rect, reachTrans);
};
class ProductDayUICell : public CellOf<ProductDayUICellManifest> {};
