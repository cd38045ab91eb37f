#pragma once
#include "services/activities/activity_page.h"
#include "tables/activity_rewards.h"

struct ExtremePackPanelCellManifest {
  WIDGET(Text, giftText);
  WIDGET(Text, conditionText);  // how much of it has been paid
  WIDGET(Rect, itemList);
  WIDGET(TriggerListener, rechargebutton);
  WIDGET(TriggerListener, getbutton);
  WIDGET(Rect, hasGet);
};
// What was paid altogether, up to there, brings this.
class ExtremePackPanelCell : public CellOf<ExtremePackPanelCellManifest> {};

// What real money brings on top, by what was paid altogether.
class RechargeTiers : public ActivityPage<activity_template_15Loader, ExtremePackPanelCell> {
 protected:
  HANDLER(ClickGetButton);
  int Chosen() override { return 21017; }
  void ShowRow(ExtremePackPanelCell& cell, const INewActvity& part, const RechargeSum& row) override;

 private:
  void ClickGetButton(int, Ref<Node> button);
};
