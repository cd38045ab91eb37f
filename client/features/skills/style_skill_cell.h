#pragma once
#include "features/skills/player_styles.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

struct SkillResetCellManifest {
  WIDGET(Rect, bg);   // of an active skill,
  WIDGET(Rect, bg1);  // and of one that is always at work
  WIDGET(SImage, icon);
  WIDGET(Text, Name);
  WIDGET(Text, level);
  WIDGET(Rect, tra1);  // what the next level costs: one thing, or two
  WIDGET(SImage, coinIcon);
  WIDGET(Text, coinText);
  WIDGET(Rect, tra2);
  WIDGET(SImage, sysIcon);
  WIDGET(Text, sysText);
  WIDGET(Slider, slider);
  WIDGET(Text, curValue);
  WIDGET(Rect, unUse);  // not learned yet
  WIDGET(Text, full);
};

// A skill that grows step by step: its level, how far the next one is, and what that costs.
class SkillResetCell : public LoopViewPoolCell {
 public:
  SkillResetCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Reset() override {
    LoopViewPoolCell::Reset();
    m_count = 0;
  }
  void SetP(const std::string& icon, int place);  // and names the entry around it after its place, from 1 on
  void SetName(const std::string& name) { SetText(ui.Name, name); }
  void SetInfo(const StyleSkills& skill, const TricksPropCfg& row);  // the bar runs full whenever it is shown anew
  void SetUnInfo();

 private:
  Routine StartUpgrade(float reached);
  int m_count = 0;
};
class TalentPointCell : public SkillResetCell {};  // the same, as layouts of talents call it
