#include "behaviour/shows/cut_scene_subtitle_panel.h"

#include "behaviour/shows/world_debut_controller.h"

REGISTER(CutSceneSubtitlePanel);

void CutSceneSubtitlePanel::InitText(const std::string& key, float secondsPerLetter) {
  deltaTime = secondsPerLetter;
  text = GetLanguageText(key);
  start = FrameClock::RealNow();
  letters = 0;
  end = 0;
  OnUpdate();
}

// Uses real time, and adds several letters at once after a long frame.
void CutSceneSubtitlePanel::OnUpdate() {
  if (end == text.size()) return;
  const int due = deltaTime > 0 ? 1 + int((FrameClock::RealNow() - start) / deltaTime + 1e-4) : int(text.size());
  for (; letters < due && end < text.size(); ++letters) do
      ++end;
    while (end < text.size() && (text[end] & 0xC0) == 0x80);  // the other bytes of a letter
  SetText(m_mainfest.m_subTitle, text.substr(0, end));
}

void CutSceneSubtitlePanel::DoSkipBtnClick() {
  Ref<Node> found = Scene::FindByTag(WorldDebutController::Tag);
  if (Ref<WorldDebutController> show = found ? found->Get<WorldDebutController>() : nullptr) show->Stop();
}
