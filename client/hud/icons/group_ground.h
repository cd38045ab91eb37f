#pragma once
#include "platform/scene/rect.h"

// On a ground behind buttons that come and go: it is as large as those that are there, and gone without any.
class GroupGround : public Component {
 public:
  FIELD(std::vector<Ref<Node>>, groups);  // with the buttons on them or below them
  FIELD(Ref<Node>, also);  // one more, while it is "joined"
  FIELD(bool, joined, true);  // a sheet can tell so for little room, but not name another node

 protected:
  void OnLateUpdate() override;
};
