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
  Stop();
  CallAll(action);
  finished();
}

void SliderMove::StartSlider(float endValue, int fills, float seconds) {
  if (running_ && fills == 0 && endValue == end_ && seconds > 0) return;  // it is on its way there, with all its fills
  if (running_) fills += fills_;  // those that are due: a row tells the new level before what has been learned since
  Ref<Slider> slider = node->Get<Slider>();
  const float way = endValue + fills - slider->value;
  end_ = endValue;
  fills_ = std::min(fills, 5);
  running_ = way != 0;
  shown_ = slider->value;
  speed_ = seconds > 0 ? way / seconds : 0;
  if (seconds > 0) return;
  slider->value = endValue;
  running_ = false;
}

void SliderMove::OnUpdate() {
  if (!running_) return;
  Ref<Slider> slider = node->Get<Slider>();
  if (slider->value != shown_) return Stop();
  const float value = slider->value + FrameClock::FrameTime() * speed_;
  if (fills_ > 0 && value >= 1) {
    --fills_;
    slider->value = 0;
  } else if (fills_ == 0 && (value >= end_ || speed_ <= 0)) {
    slider->value = end_;
    running_ = false;
  } else slider->value = value;
  shown_ = slider->value;
}

void SliderEasing::StartMove(float oldValue, float newValue, float seconds) {
  Stop();
  node->Get<Slider>()->value = oldValue;
  StartSlider(newValue, newValue < oldValue, seconds);
}

void SliderOnOff::OnFirstFrame() {
  Ref<Slider> slider = node->Get<Slider>();
  if (!slider) return;
  slider->changed.Add({this, &SliderOnOff::OnSliderValueChange});
  OnSliderValueChange(slider->value);
}
void SliderOnOff::OnSliderValueChange(float value) {
  if (onTarget) onTarget->SetActive(int(value) == 1);
  if (offTarget) offTarget->SetActive(int(value) == 0);
}
