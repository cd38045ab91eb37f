#pragma once
#include "entity/base/base_entity.h"

// The world seen from before somebody's face, until this is gone. It is drawn over what the main camera sees, so the
// usual view is back whatever ends the screen that owns this.
class CloseUp {
 public:
  explicit CloseUp(const Ref<BaseEntity>& who);  // without somebody nothing changes
  ~CloseUp();
  CloseUp(const CloseUp&) = delete;

 private:
  Ref<Node> own_;
};
