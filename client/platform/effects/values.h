#pragma once
#include <string_view>
#include <vector>

#include "base/curve.h"
#include "base/math.h"

// What the fields of effects hold.

// A number between two others, chosen anew each time. In sheets: "0.5 1.5", or "1" for always the same.
struct Range {
  float low = 0, high = 0;
  float At(float share) const { return low + (high - low) * share; }
};
void Parse(std::string_view text, Range& range);

// A colour over time, drawn through keys. In sheets: "0 #F0A53F; 0.7 #F0A53F; 1 #F0A53F00". Without keys it is white.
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

// The chances of one effect: fast, and the same for the same start.
struct Chances {
  uint32_t state = 1;
  float Next();  // from 0 to below 1
  float In(Range range) { return range.At(Next()); }
};
