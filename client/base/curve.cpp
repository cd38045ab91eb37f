#include "base/curve.h"

#include <algorithm>
#include <cmath>

#include "base/log.h"
#include "base/members.h"

float Curve::At(float time) const {
  if (keys.empty()) return 0;
  auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (next == keys.begin()) return next->value;
  const Key& from = next[-1];
  if (next == keys.end()) return from.value;
  if (!std::isfinite(from.out) || !std::isfinite(next->in)) return from.value;
  float length = next->time - from.time;
  float t = (time - from.time) / length, t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * length * from.out + (3 * t2 - 2 * t3) * next->value +
      (t3 - t2) * length * next->in;
}

void Parse(std::string_view text, Curve& curve) {
  curve.keys.clear();
  text = Trim(text);
  if (text.empty()) return;
  if (text == "Linear") {
    curve = Curve::Linear();
    return;
  }
  if (text == "EaseOut") {
    curve = Curve::EaseOut();
    return;
  }
  if (text == "EaseIn") {
    curve = Curve::EaseIn();
    return;
  }
  if (text == "EaseInOut") {
    curve = Curve::EaseInOut();
    return;
  }

  std::vector<bool> straight;
  for (std::string_view entry : Split(text, ';')) {
    std::vector<float> numbers;
    for (std::string_view part : Split(Trim(entry), ' '))
      if (!part.empty()) numbers.push_back(float(ParseDouble(part)));
    if (numbers.size() != 2 && numbers.size() != 4) {
      if (!numbers.empty()) LogWarning("a curve's key needs 2 or 4 numbers: " + std::string(Trim(entry)));
      continue;
    }
    straight.push_back(numbers.size() == 2);
    numbers.resize(4);
    curve.keys.push_back({numbers[0], numbers[1], numbers[2], numbers[3]});
  }
  auto& keys = curve.keys;
  for (size_t i = 0; i + 1 < keys.size(); ++i) {
    float length = keys[i + 1].time - keys[i].time;
    float slope = length > 0 ? (keys[i + 1].value - keys[i].value) / length : 0;
    if (straight[i]) keys[i].out = slope;
    if (straight[i + 1]) keys[i + 1].in = slope;
  }
  std::ranges::stable_sort(keys, {}, &Curve::Key::time);
}

void Read(MsgReader& in, Curve& curve) {
  std::vector<float> numbers;
  Read(in, numbers);
  curve.keys.clear();
  for (size_t i = 0; i + 4 <= numbers.size(); i += 4)
    curve.keys.push_back({numbers[i], numbers[i + 1], numbers[i + 2], numbers[i + 3]});
}
void Write(MsgWriter& out, const Curve& curve) {
  std::vector<float> numbers;
  for (const Curve::Key& key : curve.keys) numbers.insert(numbers.end(), {key.time, key.value, key.in, key.out});
  Write(out, numbers);
}
