#pragma once
#include <any>
#include <functional>

#include "platform/scene/node.h"

// What is chosen in a list, by its key, for whoever knows only the screen. ChosenRows puts it beside its list.
class ListChoice : public Component {
 public:
  std::function<std::any()> key;  // nothing: none has been chosen yet
  std::function<void(const std::any&)> choose;
};
