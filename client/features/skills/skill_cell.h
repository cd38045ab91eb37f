#pragma once
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// A row with a skill or a style: its icon, its name, and what there is to say.
struct SkillCellManifest {
  WIDGET(SImage, icon);
  WIDGET(Text, name);
  WIDGET(Text, note);
  WIDGET(Rect, mark);  // it is locked, or in use
};
class SkillCell : public LoopViewPoolCell {
 public:
  SkillCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Show(int skill, const std::string& note, bool isMarked = false);
};
class PassiveSkillCell : public SkillCell {};  // with room for a longer note
class SkillTile : public SkillCell {};         // one of several beside each other
