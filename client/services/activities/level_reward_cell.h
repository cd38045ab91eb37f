#pragma once  // To show the reward for a level or rank in a list: LevelRewardCell
#include "ui/panel.h"

struct LevelRewardCellManifest {
  WIDGET(Text, LevelText);
  WIDGET(Text, RemainText);
  WIDGET(Rect, RewardItemList);
  WIDGET(TriggerListener, ReciveButton);
  WIDGET(Rect, Success);  // shown when the reward is claimed
  WIDGET(Rect, Fail);     // shown while the level isn't reached
  WIDGET(Rect, Miss);     // shown when other players have taken all rewards
};
class LevelRewardCell : public CellOf<LevelRewardCellManifest> {
 public:
  void Reset() override {
    LoopViewPoolCell::Reset();
    SetText(ui.LevelText, "");
  }
};
