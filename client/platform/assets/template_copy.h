#pragma once
#include "platform/assets/kinds.h"

// Adds a copy of a template below its node, such as a figure that stands in a level.
class TemplateCopy : public Component {
 public:
  FIELD(Ref<NodeTemplate>, pattern);

 private:
  void OnCreate() override;
};
