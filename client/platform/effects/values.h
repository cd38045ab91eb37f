#pragma once
#include <string_view>
#include <vector>

#include "base/curve.h"
#include "base/math.h"

// Types of the fields of effects.

// A random number between two others. In sheets: "0.5 1.5", or "1" for a fixed value.
struct Range {
  float low = 0, high = 0;
  float At(float share) const { return low + (high - low) * share; }
};
void Parse(std::string_view text, Range& range);

// A colour that changes over time. In sheets: "0 #F0A53F; 0.7 #F0A53F; 1 #F0A53F00". Without keys it is white.
struct Gradient {
  struct Key {
    float time = 0;
    Color color;
  };
  std::vector<Key> keys;
  Gradient(std::vector<Key> keys = {}) : keys(std::move(keys)) {}
  Color At(float time) const;
};
void Parse(std::string_view text, Gradient& gradient);

// The random numbers of one effect. They are fast, and the same seed gives the same numbers.
struct Chances {
  uint32_t state = 1;
  float Next();  // from 0 to below 1
  float In(Range range) { return range.At(Next()); }
};
