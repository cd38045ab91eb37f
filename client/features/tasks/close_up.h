#pragma once
#include "entity/base/base_entity.h"

// Shows the world from in front of a person's face, as long as this object exists. It draws over the picture of the
// main camera. So the usual view always returns, even if the panel that owns this object is closed.
class CloseUp {
 public:
  explicit CloseUp(const Ref<BaseEntity>& who);  // does nothing if `who` is none
  ~CloseUp();
  CloseUp(const CloseUp&) = delete;

 private:
  Ref<Node> own_;
};
