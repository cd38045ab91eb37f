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
  Routine Type(std::string text);

  CutSceneSubtitlePanelManifest m_mainfest;
  float deltaTime = 0;
};
