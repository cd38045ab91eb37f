#pragma once  // To know which node a sheet means by a widget's name, if the widget is inside it: NamedNode
#include "platform/scene/node.h"

// On a widget that a sheet has put inside another node, such as a text on a background. SetActive hides and shows both.
// Copies get their own.
class NamedNode : public Component {
 public:
  FIELD(Ref<Node>, named);
};
