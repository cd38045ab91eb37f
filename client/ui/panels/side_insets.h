#pragma once
#include "platform/scene/rect.h"

// How far panels stay away from the left and the right edge, in canvas units: clear of notches.
Vec2 SideInsets();

// A background that reaches the edges of the screen all the same.
class IPhoneXBg : public Component {
 public:
  FIELD(bool, left, true);  // the left one, too

 protected:
  void OnFirstFrame() override;
};
