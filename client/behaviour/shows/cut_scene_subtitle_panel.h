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
  void Init() override { ReadManifest(m_mainfest); }
  void OnStart() override { SetText(m_mainfest.m_subTitle, ""); }
  HANDLER(DoSkipBtnClick);
  void DoSkipBtnClick();
  void OnUpdate() override;

  CutSceneSubtitlePanelManifest m_mainfest;
  std::string text;   // the whole text
  size_t end = 0;     // the end of the visible part
  int letters = 0;
  float deltaTime = 0;  // seconds for each letter
  double start = 0;
};
