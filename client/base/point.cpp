#include "base/point.h"

#include <algorithm>

#include "base/text.h"

std::string MivoPoint::ToString() const {
  std::string text;
  auto add = [&](const char* name, std::optional<float> value) {
    if (value) text += (text.empty() ? "" : " ") + (name + NumberText(*value));
  };
  add("x:", x);
  add("y:", y);
  add("z:", z);
  add("o:", o);
  return text.empty() ? "none" : text;
}

// The number as whole tenths. Numbers far outside the range have no meaning anyway.
static int64_t Tenths(float value) { return int64_t(std::clamp(value * 10, -1e18f, 1e18f)); }

float TypeConvert::WORD_TO_FLOAT(uint16_t word) { return float(word & 0x7FFF) * (word & 0x8000 ? -0.1f : 0.1f); }
float TypeConvert::BYTE_TO_FLOAT(uint8_t byte) { return float(byte & 0x7F) * (byte & 0x80 ? -0.1f : 0.1f); }
uint16_t TypeConvert::FLOAT_TO_WORD(float value) {
  return uint16_t(value > 0 ? Tenths(value) : Tenths(-value) | 0x8000);
}
uint8_t TypeConvert::FLOAT_TO_BYTE(float value) { return uint8_t(value > 0 ? Tenths(value) : Tenths(-value) | 0x80); }
int TypeConvert::getServerTimeFormSecond(float seconds) {
  return std::max(100, int(std::clamp(seconds * 1000, 0.0f, 2e9f)) / 100 * 100);
}
std::string TypeConvert::IdentToString(int64_t id) {
  return "[" + std::to_string(int32_t(id)) + "-" + std::to_string(int32_t(id >> 32)) + "]";
}
