#pragma once
#include <functional>

#include "platform/scene/node.h"

// Stands beside a button and has a say in each tap on it, before anybody hears of the tap.
class TapGate : public Component {
 public:
  virtual bool Opens() = 0;  // false: the tap is over, or the gate clicks the button itself later
  // Whether the button still means what it means now, for whoever would click it again by itself.
  virtual std::function<bool()> Remember() { return {}; }  // none: always
};
