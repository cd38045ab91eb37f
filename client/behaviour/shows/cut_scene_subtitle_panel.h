#pragma once
#include "ui/panel.h"

// Shows the subtitles of a world debut letter by letter, and lets the player skip it.

struct CutSceneSubtitlePanelManifest {
  WIDGET(Text, m_subTitle);
};

class CutSceneSubtitlePanel : public UIBase {
 public:
  void InitText(const std::string& key, float secondsPerLetter);  // replaces a text that isn't complete yet

 private:
  void Init() override { ReadManifest(mainfest_); }
  void OnStart() override { SetText(mainfest_.m_subTitle, ""); }
  HANDLER(DoSkipBtnClick);
  void DoSkipBtnClick();
  void OnUpdate() override;

  CutSceneSubtitlePanelManifest mainfest_;
  std::string text_;   // the whole text
  size_t end_ = 0;     // the end of the visible part
  int letters_ = 0;
  float deltaTime_ = 0;  // seconds for each letter
  double start_ = 0;
};
