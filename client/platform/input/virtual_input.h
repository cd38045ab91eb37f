#pragma once
#include <string_view>

#include "base/object.h"

// Named axes and buttons between those who steer (a joystick on the screen, keys) and those who are
// steered (the camera, the character). Nobody needs to know the others.
class VirtualAxis : public Object {
 public:
  float value = 0;
};

class VirtualButton : public Object {
 public:
  void Press();  // pressing what is held does nothing
  void Release();
  bool IsHeld() const { return held_; }
  bool WentDown() const;  // in exactly the frame after the one in which it was pressed
  bool WentUp() const;

 private:
  bool held_ = false;
  int pressedIn_ = -2, releasedIn_ = -2;
};

class VirtualInput {
 public:
  static Ref<VirtualAxis> AddAxis(std::string_view name);  // the one that is there, if there is one
  static Ref<VirtualButton> AddButton(std::string_view name);
  static Ref<VirtualAxis> FindAxis(std::string_view name);  // none for an unknown name
  static Ref<VirtualButton> FindButton(std::string_view name);
};
