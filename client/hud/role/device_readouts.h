#pragma once
#include "ui/widgets/shortcuts.h"

// Shows the state of the device in the game: frames per second, the time, the battery.
class DeviceReadouts {
 public:
  // To be called every frame. Updates the frame rate three times per second, in the given format or as ".00", and the
  // others every two seconds.
  void Update(const Ref<Text>& rate, std::string_view rateFormat, const Ref<Text>& time, const Ref<Slider>& battery);

 private:
  double rateTime_ = 0, clockTime_ = -10;
  int frames_ = 0;
};

// Puts the player on the mount after walking for a while.
class AutoMount {
 public:
  void Update(float after, bool mayMount = true);  // `after` is in seconds

 private:
  float walked_ = 0;
};
