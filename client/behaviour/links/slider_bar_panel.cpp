#include "behaviour/links/slider_bar_panel.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"

REGISTER(SliderBarPanel);

void SliderBarPanel::StartArticel(float time, Callback<void(bool)> callback) {
  StopArticle();
  if (time <= 0) return;
  callback_ = std::move(callback);
  sliderTime_ = time;
  isSliding_ = rides_ = true;
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->SetFightState(false);  // until he strikes again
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

bool SliderBarPanel::IsSliding() {
  auto panel = PanelManager::GetPanel<SliderBarPanel>("SliderBarPanel");
  return panel && panel->isSliding_;
}

// Who moves says so by his animation, which may still be loading.
static bool IsBusy(PlayerEntity& player, Vec3 place) {
  constexpr float step = 0.3f;
  return player.IsMoving() || player.IsFighting() || glm::distance(player.Position(), place) > step;
}

void SliderBarPanel::OnUpdate() {
  if (!isSliding_) return;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (player && curTime_ == 0) {
    place_ = player->Position();
    wish_ = Wish::Begin();
  }
  if (!player || !wish_.StillMeant() || IsBusy(*player, place_) || player->isRiding() > rides_)
    return Finish(false);
  rides_ = player->isRiding();  // who comes on a mount gets off it; who gets on one has had enough
  curTime_ += FrameClock::FrameTime();
  SetSlider(ui.sliderBar, std::min(1.0f, curTime_ / sliderTime_));
  if (curTime_ >= sliderTime_) Finish(true);
}

// Whoever is told may begin the next one.
void SliderBarPanel::Finish(bool isComplete) {
  const Callback<void(bool)> callback = callback_;
  StopArticle();
  callback(isComplete);
}

void SliderBarPanel::StartContribution(float value) {
  isSliding_ = false;
  callback_ = {};
  SetActive(ui.SliderText, false);
  Show(true);
  SetSlider(ui.sliderBar, value);
}
