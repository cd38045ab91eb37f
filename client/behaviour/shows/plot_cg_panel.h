#pragma once
#include "ui/panel.h"

// The overlay of a monster's entrance: black screens, the monster's name and the skip button. Its arguments are the
// config ID, and whether there is a black screen at the start and at the end.

struct PlotCgPanelManifest {
  WIDGET(Rect, bossName);
  WIDGET(Text, nameText);
  WIDGET(Rect, startBlack);
  WIDGET(Rect, endBlack);
  WIDGET(TriggerListener, exitBtn);
};

class PlotCgPanel : public UIBase {
 public:
  void ShowPanelAnim();  // called when the entrance begins
  void ShowBossName(bool visible) { SetActive(manifest_.bossName, visible); }

 private:
  void Init() override;
  void OnStart() override;
  void OnExitClick();
  Routine ShowNameSoon();

  PlotCgPanelManifest manifest_;
  bool startBlackShow_ = false, endBlackShow_ = false;
};
