#pragma once  // To have short notices beside the title of the book that is open, where they cover nothing of its page
#include "platform/scene/rect.h"

// On the node around them: over the world they stand where the sheet has them.
class NoticePlace : public Component {
 public:
  FIELD(float, higher);  // how much higher they stand over a book or dialog

 protected:
  void OnLateUpdate() override;
};
