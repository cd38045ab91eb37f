#pragma once
#include "ui/widgets/shortcuts.h"

// What the player wants to know of his device without leaving the game: frames a second, the time, the battery.
class DeviceReadouts {
 public:
  // Every frame. The rate is told three times a second in that format, or as ".00", the others every two seconds.
  void Update(const Ref<Text>& rate, std::string_view rateFormat, const Ref<Text>& time, const Ref<Slider>& battery);

 private:
  double rateTime_ = 0, clockTime_ = -10;
  int frames_ = 0;
};

// Whoever walks on for a while gets on his mount by himself.
class AutoMount {
 public:
  void Update(float after, bool mayMount = true);  // seconds

 private:
  float walked_ = 0;
};
