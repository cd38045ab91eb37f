#pragma once
#include <string_view>

#include "base/object.h"

// Named axes and buttons. Controls, such as an on-screen joystick or keys, set them. The camera and the character read
// them. So neither side needs to know the other.
class VirtualAxis : public Object {
 public:
  float value = 0;
};

class VirtualButton : public Object {
 public:
  void Press();  // does nothing if it is held already
  void Release();
  bool IsHeld() const { return held_; }
  bool WentDown() const;  // true only in the frame after the press
  bool WentUp() const;

 private:
  bool held_ = false;
  int pressedIn_ = -2, releasedIn_ = -2;
};

class VirtualInput {
 public:
  static Ref<VirtualAxis> AddAxis(std::string_view name);  // returns the existing axis if there is one
  static Ref<VirtualButton> AddButton(std::string_view name);
  static Ref<VirtualAxis> FindAxis(std::string_view name);  // none if the name is unknown
  static Ref<VirtualButton> FindButton(std::string_view name);
};
