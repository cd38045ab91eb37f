#pragma once  // To keep notices off the page of an open window: NoticePlace
#include "platform/scene/rect.h"

// Add it to the node around the notices. Without an open window they stay where the sheet has them.
class NoticePlace : public Component {
 public:
  FIELD(float, higher);  // how far they move up to the edge of the screen when a book or dialog is open
  FIELD(bool, beside);  // allows the place beside a book's title, if a notice fits there
  FIELD(Refs<Node>, below);  // lines that may scroll along that edge; the notices stay below them

 protected:
  void OnLateUpdate() override;
};
