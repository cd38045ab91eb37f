#pragma once
#include <string>
#include <vector>

#include "base/variant.h"

// While this object exists, the player's screens show the highest level, 99 more of each item, and huge amounts of
// money. If these fit, all values do.
class GreatestValues {
 public:
  GreatestValues();
  ~GreatestValues();
  GreatestValues(const GreatestValues&) = delete;

 private:
  std::vector<std::pair<std::string, Variant>> before_;
};
