#pragma once
#include "ui/panel.h"

// Lies over the entrance of a monster: black screens before and after, its name, and the way out.
// Opened with its config id and whether there is a black screen at the start and at the end.

struct PlotCgPanelManifest {
  WIDGET(Rect, bossName);
  WIDGET(Text, nameText);
  WIDGET(Rect, startBlack);
  WIDGET(Rect, endBlack);
  WIDGET(TriggerListener, exitBtn);
};

class PlotCgPanel : public UIBase {
 public:
  void ShowPanelAnim();  // the show begins
  void ShowBossName(bool visible) { SetActive(manifest.bossName, visible); }

 private:
  void Init() override;
  void OnStart() override;
  void OnExitClick();
  Routine ShowBossAinm();

  PlotCgPanelManifest manifest;
  bool startBlackShow = false, endBlackShow = false;
};
