/*
 * Drives a slider's value frame by frame, or reacts to it. SliderArticle and SliderMove add up
 * frame time in OnUpdate until their goal is reached, SliderEasing only works out the fills for
 * SliderMove, and SliderOnOff switches two nodes by the value.
 */
#include "ui/motion/slider_moves.h"

REGISTER(SliderArticle);
REGISTER(SliderMove);
REGISTER(SliderEasing);
REGISTER(SliderOnOff);

void SliderArticle::Start(float seconds) {
  total_ = seconds;
  passed_ = 0;
  node->SetActive(true);
}
void SliderArticle::Stop() {
  total_ = passed_ = 0;
  node->Get<Slider>()->value = 0;
  node->SetActive(false);
}
void SliderArticle::OnUpdate() {
  if (total_ <= 0) return;
  passed_ = std::min(passed_ + FrameClock::FrameTime(), total_);
  node->Get<Slider>()->value = passed_ / total_;
  if (passed_ < total_) return;
  CallAll(action);
  Stop();
}

void SliderMove::StartSlider(float endValue, int fills, float seconds) {
  Ref<Slider> slider = node->Get<Slider>();
  end_ = endValue;
  fills_ = std::min(fills, 5);
  running_ = seconds > 0;
  // From 0.5 to 0.25 with one fill in 1.5 seconds: (0.25 + 1 - 0.5) / 1.5 = 0.5 per second.
  if (running_) speed_ = (endValue + fills - slider->value) / seconds;
  else slider->value = endValue;
}

void SliderMove::OnUpdate() {
  if (!running_) return;
  Ref<Slider> slider = node->Get<Slider>();
  slider->value = slider->value + FrameClock::FrameTime() * speed_;
  if (fills_ < 1 && slider->value >= end_) {
    slider->value = end_;
    running_ = false;
  } else if (fills_ > 0 && slider->value >= 1) {
    --fills_;
    slider->value = 0;
  }
}

void SliderEasing::StartMove(float oldValue, float newValue, float seconds) {
  node->Get<Slider>()->value = oldValue;
  // The comparison becomes the number of fills: 1 from 0.9 to 0.2, 0 from 0.2 to 0.9.
  StartSlider(newValue, newValue < oldValue, seconds);
}

void SliderOnOff::OnSliderValueChange() {
  Ref<Slider> slider = node->Get<Slider>();
  if (!slider) return;
  if (onTarget) onTarget->SetActive(int(slider->value) == 1);
  if (offTarget) offTarget->SetActive(int(slider->value) == 0);
}
