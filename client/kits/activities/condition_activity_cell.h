#pragma once
#include "behaviour/links/hyperlink_manager.h"
#include "ui/panel.h"

// What is asked for, what it gives, and how far the player is. Goals and places of a ranking are shown in it.
struct ConditionActivityCellManifest {
  WIDGET(TriggerListener, gotoBtn);
  WIDGET(TriggerListener, exchangeBtn);
  WIDGET(Text, desText);
  WIDGET(Rect, item);
  WIDGET(Rect, reachTrans);
  WIDGET(Rect, effect, "effect");  // around what is special; the slots have others
  WIDGET(Text, stepText);
};
class ConditionActivityCell : public CellOf<ConditionActivityCellManifest> {
 public:
  void SetGoToID(int link) { goToID = link; }
  void GoToClick() const { HyperlinkManager::BeginHyperlink(goToID); }

 private:
  int goToID = 0;
};
