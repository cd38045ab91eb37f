#pragma once
#include <string_view>
#include <vector>

class MsgReader;
class MsgWriter;

// A value that changes over time, given by keys. Before the first key and after the last one, it keeps their values.
// Without keys it is 0.
class Curve {
 public:
  struct Key {
    float time = 0, value = 0;
    float in = 0, out = 0;  // slopes before and after the key; an infinite slope makes a step
    friend bool operator==(const Key&, const Key&) = default;
  };
  std::vector<Key> keys;  // in the order of their times
  Curve(std::vector<Key> keys = {}) : keys(std::move(keys)) {}

  float At(float time) const;
  float End() const { return keys.empty() ? 0 : keys.back().time; }
  bool IsEmpty() const { return keys.empty(); }

  // From 0 to 1 in one second, for tweens.
  static Curve Linear() { return {{{0, 0, 1, 1}, {1, 1, 1, 1}}}; }
  static Curve EaseOut() { return {{{0, 0, 0, 3}, {1, 1, 0, 0}}}; }
  static Curve EaseIn() { return {{{0, 0, 0, 0}, {1, 1, 3, 0}}}; }
  static Curve EaseInOut() { return {{{0, 0, 0, 0}, {1, 1, 0, 0}}}; }
  friend bool operator==(const Curve&, const Curve&) = default;
};

// Reads a curve from a sheet: "0 0 0 3; 1 1 0 0". Each key has a time, a value, and the slopes before and after it.
// Straight lines join keys without slopes. The names "Linear", "EaseOut", "EaseIn" and "EaseInOut" work as well.
void Parse(std::string_view text, Curve& curve);
void Read(MsgReader& in, Curve& curve);  // a list of numbers, four for each key
void Write(MsgWriter& out, const Curve& curve);
