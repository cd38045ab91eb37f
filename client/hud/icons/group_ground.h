#pragma once
#include "platform/scene/rect.h"

// A background behind buttons that appear and disappear. It is as large as the visible ones, and hidden if there are
// none.
class GroupGround : public Component {
 public:
  FIELD(Refs<Node>, groups);  // nodes that are buttons or contain them
  // Counts only buttons whose centre is between `from` and `to`, measured from the parent's upper edge.
  FIELD(float, from);
  FIELD(float, to, 2000.0f);
  FIELD(Vec2, margin, 10.0f, 10.0f);

 protected:
  void OnLateUpdate() override;

 private:
  std::pair<int, Vec2> seen_{-1, 0};  // the canvas's count of changes, and its size
};
