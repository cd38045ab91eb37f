#pragma once  // To show in a list what a level or place gives: LevelRewardCell
#include "ui/panel.h"

struct LevelRewardCellManifest {
  WIDGET(Text, LevelText);
  WIDGET(Text, RemainText);
  WIDGET(Rect, RewardItemList);
  WIDGET(TriggerListener, ReciveButton);
  WIDGET(Rect, Success);  // claimed,
  WIDGET(Rect, Fail);     // the level is still to come,
  WIDGET(Rect, Miss);     // or others have taken them all
};
class LevelRewardCell : public CellOf<LevelRewardCellManifest> {
 public:
  void Reset() override {
    LoopViewPoolCell::Reset();
    SetText(ui.LevelText, "");
  }
};
