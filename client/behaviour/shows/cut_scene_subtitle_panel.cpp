#include "behaviour/shows/cut_scene_subtitle_panel.h"

#include "behaviour/shows/world_debut_controller.h"

REGISTER(CutSceneSubtitlePanel);

void CutSceneSubtitlePanel::InitText(const std::string& key, float secondsPerLetter) {
  StopRoutine("Type");
  deltaTime = secondsPerLetter;
  if (node->IsActive()) StartRoutine(Type(GetLanguageText(key)), "Type");
  else SetText(m_mainfest.m_subTitle, GetLanguageText(key));  // a screen lies over it
}

// In real time, and as many at once as are due, however long the frames are.
Routine CutSceneSubtitlePanel::Type(std::string text) {
  const double start = FrameClock::RealNow();
  size_t end = 0;
  for (int letters = 0; end < text.size();) {
    const int due = deltaTime > 0 ? 1 + int((FrameClock::RealNow() - start) / deltaTime + 1e-4) : int(text.size());
    for (; letters < due && end < text.size(); ++letters) do
        ++end;
      while (end < text.size() && (text[end] & 0xC0) == 0x80);  // the rest of a letter
    SetText(m_mainfest.m_subTitle, text.substr(0, end));
    if (end < text.size()) co_await NextFrame();
  }
}

void CutSceneSubtitlePanel::DoSkipBtnClick() {
  Ref<Node> found = Scene::FindByTag(WorldDebutController::Tag);
  if (Ref<WorldDebutController> show = found ? found->Get<WorldDebutController>() : nullptr) show->Stop();
}
