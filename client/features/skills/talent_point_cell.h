#pragma once
#include "features/skills/player_styles.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// A skill that grows point by point: its level, how far the next one is, and what a point costs.
struct TalentPointCellManifest {
  WIDGET(SImage, icon);
  WIDGET(Text, Name);
  WIDGET(Text, level);
  WIDGET(Rect, costs);     // things, with how many there are
  WIDGET(Slider, slider);
  WIDGET(Text, curValue);
  WIDGET(Rect, unUse);     // not learned yet
  WIDGET(Text, full);
  WIDGET(TriggerListener, practice_button);
};
class TalentPointCell : public LoopViewPoolCell {
 public:
  TalentPointCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Reset() override {
    LoopViewPoolCell::Reset();
    fills_ = 0;
  }
  void SetInfo(const StyleSkills& skill, const TricksPropCfg& row);  // the bar runs full whenever it has grown
  void SetUnInfo();

 private:
  Routine Grow();
  int fills_ = 0, points_ = 0;
};
class SkillResetCell : public TalentPointCell {};
