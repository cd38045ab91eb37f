/*
 * Shows a text one letter at a time by the clock: each update works out how many letters are due
 * since InitText and extends the visible part to the end of a whole UTF-8 letter.
 */
#include "behaviour/shows/cut_scene_subtitle_panel.h"

#include "behaviour/shows/world_debut_controller.h"

REGISTER(CutSceneSubtitlePanel);

void CutSceneSubtitlePanel::InitText(const std::string& key, float secondsPerLetter) {
  deltaTime_ = secondsPerLetter;
  text_ = GetLanguageText(key);
  start_ = FrameClock::RealNow();
  letters_ = 0;
  end_ = 0;
  OnUpdate();
}

// Uses real time, and adds several letters at once after a long frame.
void CutSceneSubtitlePanel::OnUpdate() {
  if (end_ == text_.size()) return;
  // With 0.1 s per letter, 0.25 s after the start gives 1 + int(2.5) = 3 letters. The small addend
  // keeps a quotient just below a whole number from losing a letter.
  const int due = deltaTime_ > 0 ? 1 + int((FrameClock::RealNow() - start_) / deltaTime_ + 1e-4) : int(text_.size());
  for (; letters_ < due && end_ < text_.size(); ++letters_) do
      ++end_;
    while (end_ < text_.size() && (text_[end_] & 0xC0) == 0x80);  // the other bytes of a letter
  SetText(mainfest_.m_subTitle, text_.substr(0, end_));
}

void CutSceneSubtitlePanel::DoSkipBtnClick() {
  Ref<Node> found = Scene::FindByTag(WorldDebutController::Tag);
  if (Ref<WorldDebutController> show = found ? found->Get<WorldDebutController>() : nullptr) show->Stop();
}
