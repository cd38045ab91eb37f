#pragma once
#include "features/skills/player_styles.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

struct SkillResetCellManifest {
  WIDGET(Rect, bg);   // the background of an active skill
  WIDGET(Rect, bg1);  // the background of a passive skill
  WIDGET(SImage, icon);
  WIDGET(Text, Name);
  WIDGET(Text, level);
  WIDGET(Rect, tra1);  // the price of the next level, with one or two items
  WIDGET(SImage, coinIcon);
  WIDGET(Text, coinText);
  WIDGET(Rect, tra2);
  WIDGET(SImage, sysIcon);
  WIDGET(Text, sysText);
  WIDGET(Slider, slider);
  WIDGET(Text, curValue);
  WIDGET(Rect, unUse);  // shown if the player hasn't learned it
  WIDGET(Text, full);
};

// A skill that the player raises step by step: its level, the progress to the next one, and the price.
class SkillResetCell : public LoopViewPoolCell {
 public:
  SkillResetCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Reset() override {
    LoopViewPoolCell::Reset();
    count_ = 0;
  }
  void SetP(const std::string& icon, int place);  // also names the entry after `place`, from 1 on
  void SetName(const std::string& name) { SetText(ui.Name, name); }
  void SetInfo(const StyleSkills& skill, const TricksPropCfg& row);  // fills the bar completely each time
  void SetUnInfo();

 private:
  Routine StartUpgrade(float reached);
  int count_ = 0;
};
class TalentPointCell : public SkillResetCell {};  // the same, under the name that the sheets for talents use
