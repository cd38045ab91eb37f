#pragma once
#include "platform/widgets/slider.h"

// On a slider: fills it over time, then calls its listeners and hides it.
class SliderArticle : public Component {
 public:
  FIELD(std::vector<SheetListener>, action);
  void Start(float seconds);
  void Stop();

 protected:
  void OnUpdate() override;

 private:
  float total_ = 0, passed_ = 0;
};

// Moves a slider to a new value, through the full bar and on from 0, like an experience bar after several levels.
class SliderMove : public Component {
 public:
  void StartSlider(float endValue, int fills, float seconds);  // shows at most five fills

 protected:
  void OnUpdate() override;
  bool running_ = false;

 private:
  float end_ = 0, speed_ = 0;
  int fills_ = 0;
};

// Does the same with one fill if the new value is below the old one.
class SliderEasing : public SliderMove {
 public:
  void StartMove(float oldValue, float newValue, float seconds);
  void stop() { running_ = false; }  // lasting
};

// A slider with two positions: shows one node for 1 and another for 0. Its sheet needs
// onValueChanged=OnSliderValueChange.
class SliderOnOff : public Component {
 public:
  FIELD(Ref<Node>, onTarget);
  FIELD(Ref<Node>, offTarget);

  HANDLER(OnSliderValueChange);
  void OnSliderValueChange();

 protected:
  void OnFirstFrame() override { OnSliderValueChange(); }
};
