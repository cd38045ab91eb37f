#pragma once
#include <map>
#include <string>

#include "packer/maker.h"

// The steps of rules with their values, as listed in content/documents/steps.tsv, and the nodes of behaviour trees with
// the fields of their classes.
struct StepValue {
  bool isNumber = false;
  std::string names;  // what the value names, see packer/naming/naming.h; "" if nothing
};
using StepValues = std::map<std::string, StepValue, std::less<>>;
using RuleSteps = std::map<std::string, StepValues, std::less<>>;
RuleSteps KnownSteps(NewBundle& bundle);
