#pragma once
#include <map>
#include <string>

#include "packer/maker.h"

// The steps of rules and the values of each, as far as content/documents/steps.tsv says what they hold, and all nodes
// of behaviour trees, as their classes have them.
struct StepValue {
  bool isNumber = false;
  std::string names;  // what it names, see packer/naming/naming.h; "" is nothing
};
using StepValues = std::map<std::string, StepValue, std::less<>>;
using RuleSteps = std::map<std::string, StepValues, std::less<>>;
RuleSteps KnownSteps(NewBundle& bundle);
