#pragma once
#include "platform/scene/rect.h"

// Returns how far panels stay away from the left and right edges, in canvas units, because of notches.
Vec2 SideInsets();

// A background that reaches the edges of the screen anyway.
class IPhoneXBg : public Component {
 public:
  FIELD(bool, left, true);  // also reaches the left edge

 protected:
  void OnFirstFrame() override;
};
