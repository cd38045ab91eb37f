#pragma once
#include "behaviour/links/hyperlink_manager.h"
#include "ui/panel.h"

// The row of a goal or of a place in a ranking: what it requires, its reward, and how far the player is.
struct ConditionActivityCellManifest {
  WIDGET(TriggerListener, gotoBtn);
  WIDGET(TriggerListener, exchangeBtn);
  WIDGET(Text, desText);
  WIDGET(Rect, item);
  WIDGET(Rect, reachTrans);
  WIDGET(Rect, effect, "effect");  // around special rewards; the slots have other effects
  WIDGET(Text, stepText);
};
class ConditionActivityCell : public CellOf<ConditionActivityCellManifest> {
 public:
  void SetGoToID(int link) { goToID_ = link; }
  void GoToClick() const { HyperlinkManager::BeginHyperlink(goToID_); }

 private:
  int goToID_ = 0;
};
