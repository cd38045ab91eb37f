#pragma once  // To know which node a sheet calls by a widget's name, where the widget stands in it: NamedNode
#include "platform/scene/node.h"

// On the node of a widget that a sheet has put into another one, such as a text on a ground. SetActive hides and shows
// both. Copies have their own.
class NamedNode : public Component {
 public:
  FIELD(Ref<Node>, named);
};
