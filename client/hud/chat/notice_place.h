#pragma once  // To have notices above a window that is open, or beside its title, where they cover nothing of its page
#include "platform/scene/rect.h"

// On the node around them: over the world they stand where the sheet has them.
class NoticePlace : public Component {
 public:
  FIELD(float, higher);  // how much, where a book or dialog is open: to the edge of the screen
  FIELD(bool, beside);  // the title of a book, when there is room for a notice
  FIELD(Refs<Node>, below);  // what may run along that edge

 protected:
  void OnLateUpdate() override;
};
