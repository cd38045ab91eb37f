#pragma once
#include "platform/scene/rect.h"

// On a ground behind buttons that come and go: it is as large as those that are there, and gone without any.
class GroupGround : public Component {
 public:
  FIELD(std::vector<Ref<Node>>, groups);  // with the buttons on them or below them
  FIELD(Ref<Node>, also);                 // one more; it may be another one where there is little room

 protected:
  void OnLateUpdate() override;
};
