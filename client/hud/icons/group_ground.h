#pragma once
#include "platform/scene/rect.h"

// On a ground behind buttons that come and go: it is as large as those that are there, and gone without any.
class GroupGround : public Component {
 public:
  FIELD(Refs<Node>, groups);  // with the buttons on them or below them
  FIELD(float, from);  // only those whose middle lies between the two, below the upper edge of the node above
  FIELD(float, to, 2000.0f);
  FIELD(Vec2, margin, 10.0f, 10.0f);

 protected:
  void OnLateUpdate() override;

 private:
  std::pair<int, Vec2> seen_{-1, 0};  // the changes on its canvas, and how large that is
};
