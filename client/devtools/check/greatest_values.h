#pragma once
#include <string>
#include <vector>

#include "base/variant.h"

// As long as it lives, the player has the highest level, 99 more of every thing, and more money of every kind than fits
// anywhere, as far as his screens know: where that has room, all of it has.
class GreatestValues {
 public:
  GreatestValues();
  ~GreatestValues();
  GreatestValues(const GreatestValues&) = delete;

 private:
  std::vector<std::pair<std::string, Variant>> before_;
};
