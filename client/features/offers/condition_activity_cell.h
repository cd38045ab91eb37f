#pragma once
#include "ui/panel.h"

// What is asked for, what it gives, and how far the player is. Goals and places of a ranking are shown in it.
struct ConditionActivityCellManifest {
  WIDGET(TriggerListener, gotoBtn);
  WIDGET(TriggerListener, exchangeBtn);
  WIDGET(Text, desText);
  WIDGET(Text, stepText);
  WIDGET(Rect, item);
  WIDGET(Rect, reachTrans);
  WIDGET(Rect, effect);  // around what is special
};
class ConditionActivityCell : public CellOf<ConditionActivityCellManifest> {};
