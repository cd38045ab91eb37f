/*
 * Reads ranges and gradients from text, looks up colours over time and makes repeatable random
 * numbers. Gradient::At relies on the order by time that Parse gives the keys.
 */
#include "platform/effects/values.h"

#include <algorithm>

#include "base/log.h"
#include "base/members.h"

void Parse(std::string_view text, Range& range) {
  Vec2 ends{0};
  Parse(text, ends);
  range = {ends.x, Trim(text).find(' ') == text.npos ? ends.x : ends.y};
}

Color Gradient::At(float time) const {
  if (keys.empty()) return {};
  // Finds the first key after `time`, so the two keys around it differ in time and the division
  // below is never by 0. Two keys at the same moment make a sudden change of colour.
  auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (next == keys.begin()) return next->color;
  const Key& from = next[-1];
  if (next == keys.end()) return from.color;
  float share = (time - from.time) / (next->time - from.time);
  auto mix = [&](float a, float b) { return a + (b - a) * share; };
  return {mix(from.color.r, next->color.r), mix(from.color.g, next->color.g), mix(from.color.b, next->color.b),
      mix(from.color.a, next->color.a)};
}

void Parse(std::string_view text, Gradient& gradient) {
  gradient.keys.clear();
  for (std::string_view entry : Split(text, ';')) {
    entry = Trim(entry);
    size_t gap = entry.find(' ');
    if (entry.empty()) continue;
    if (gap == entry.npos) {
      LogWarning("a colour over time needs a moment and a colour: " + std::string(entry));
      continue;
    }
    auto& key = gradient.keys.emplace_back();
    key.time = float(ParseDouble(entry.substr(0, gap)));
    Parse(Trim(entry.substr(gap)), key.color);
  }
  // Stable, so keys with the same time stay in their written order.
  std::ranges::stable_sort(gradient.keys, {}, &Gradient::Key::time);
}

float Chances::Next() {
  state = state * 747796405u + 2891336453u;
  uint32_t mixed = ((state >> ((state >> 28) + 4)) ^ state) * 277803737u;
  // Keeps 24 bits, which a float holds exactly, so the largest result is 16777215 / 16777216 and
  // never rounds up to 1.
  return float((mixed >> 22 ^ mixed) >> 8) / float(1 << 24);
}
