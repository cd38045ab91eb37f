/*
 * Fills a bar frame by frame and reports whether the time was completed, or shows a fixed value
 * without a callback. isSliding_ separates the two uses.
 */
#include "behaviour/links/slider_bar_panel.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"

REGISTER(SliderBarPanel);

void SliderBarPanel::StartArticel(float time, Callback<void(bool)> callback) {
  // Drops the callback of an earlier bar without calling it.
  StopArticle();
  // Such a time starts nothing and never calls back; OnUpdate divides by it.
  if (time <= 0) return;
  callback_ = std::move(callback);
  sliderTime_ = time;
  isSliding_ = true;
  SetActive(ui.SliderText, true);
  Show(true);
}

void SliderBarPanel::StopArticle() {
  if (!std::exchange(isSliding_, false)) return;
  callback_ = {};
  curTime_ = 0;
  SetSlider(ui.sliderBar, 0);
  Show(false);
}

void SliderBarPanel::OnUpdate() {
  if (!isSliding_) return;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player || player->IsMoving() || player->IsFighting()) return Finish(false);
  curTime_ += FrameClock::FrameTime();
  // After 1.5 of 3 seconds the bar stands at 0.5; the limit catches a last frame that goes past
  // the end.
  SetSlider(ui.sliderBar, std::min(1.0f, curTime_ / sliderTime_));
  if (curTime_ >= sliderTime_) Finish(true);
}

// The callback may start the next progress bar, so it is called last.
void SliderBarPanel::Finish(bool isComplete) {
  // Copied first, because StopArticle empties callback_.
  const Callback<void(bool)> callback = callback_;
  StopArticle();
  callback(isComplete);
}

void SliderBarPanel::StartContribution(float value) {
  StopArticle();
  SetActive(ui.SliderText, false);
  Show(true);
  SetSlider(ui.sliderBar, value);
}
