#include "platform/anim/animated.h"

static std::vector<Animated*> shown;  // in the order in which they were shown; hidden ones become none
static bool stepping = false;

void Animated::OnEnable() { shown.push_back(this); }
void Animated::OnDisable() {
  std::ranges::replace(shown, this, nullptr);
  if (!stepping) std::erase(shown, nullptr);
}

void Animators::Step(float seconds) {
  stepping = true;
  for (size_t i = 0; i < shown.size(); ++i)  // by index, because handlers may show and hide others
    if (Animated* each = shown[i]) Guarded([&] { each->Step(seconds); });
  stepping = false;
  std::erase(shown, nullptr);
}
