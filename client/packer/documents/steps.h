#pragma once
#include <map>
#include <string>

#include "packer/maker.h"

// The steps that rules may have and the values of each, as content/documents/steps.tsv lists them.
struct StepValue {
  bool isNumber = false;
  std::string names;  // what it names, see packer/naming/naming.h; "" is nothing
};
using StepValues = std::map<std::string, StepValue, std::less<>>;
using RuleSteps = std::map<std::string, StepValues, std::less<>>;
RuleSteps KnownSteps(NewBundle& bundle);
