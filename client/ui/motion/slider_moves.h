#pragma once
#include "platform/widgets/slider.h"

// Beside a slider: fills it over a time, then tells its listeners, and hides it.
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

// Runs it to another value, through the full bar and on from 0: an experience bar after new levels.
class SliderMove : public Component {
 public:
  void StartSlider(float endValue, int fills, float seconds);  // shows five fills at most

 protected:
  void OnUpdate() override;
  bool running_ = false;

 private:
  float end_ = 0, speed_ = 0;
  int fills_ = 0;
};

// The same with one fill, when the new value is below the old one.
class SliderEasing : public SliderMove {
 public:
  void StartMove(float oldValue, float newValue, float seconds);
  void stop() { running_ = false; }  // lasting
};

// A slider with two positions: shows the node for 1, or the one for 0. Its sheet says onValueChanged=OnSliderValueChange.
class SliderOnOff : public Component {
 public:
  FIELD(Ref<Node>, onTarget);
  FIELD(Ref<Node>, offTarget);

  HANDLER(OnSliderValueChange);
  void OnSliderValueChange();

 protected:
  void OnFirstFrame() override { OnSliderValueChange(); }
};
