#pragma once
#include "ui/panel.h"

// Types the subtitles of a world debut, letter by letter, and skips it.

struct CutSceneSubtitlePanelManifest {
  WIDGET(Text, m_subTitle);
};

class CutSceneSubtitlePanel : public UIBase {
 public:
  void InitText(const std::string& key, float secondsPerLetter);  // instead of one that is still being typed

 private:
  void Init() override { ReadManifest(m_mainfest); }
  void OnStart() override { SetText(m_mainfest.m_subTitle, ""); }
  HANDLER(DoSkipBtnClick);
  void DoSkipBtnClick();
  void OnUpdate() override;

  CutSceneSubtitlePanelManifest m_mainfest;
  std::string text;   // that is typed
  size_t end = 0;     // of what stands there
  int letters = 0;
  float deltaTime = 0;  // for each
  double start = 0;
};
