#pragma once
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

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
