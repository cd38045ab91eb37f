/*
 * Turns texts from data into vectors and colours. The text is split at a separator, or cut into
 * pairs of hex digits, and each piece becomes a float.
 */
#include "core/helpers/convert.h"

#include <stdexcept>

namespace GameConvert {

// The parts are views into `text`, so they must not outlive it.
std::vector<std::string_view> StringSplit(std::string_view text, char separator) { return SplitList(text, separator); }

Vec3 Vector3Convert(std::string_view text, char separator) { return Vector3Convert(StringSplit(text, separator)); }
Vec3 Vector3Convert(const std::vector<std::string_view>& parts) {
  if (parts.size() != 3) return Vec3(0);
  return {FloatConvert(parts[0]), FloatConvert(parts[1]), FloatConvert(parts[2])};
}

Color ColorConvert(std::string_view text, char separator) {
  auto parts = StringSplit(text, separator);
  if (parts.size() != 4) return {};
  return {FloatConvert(parts[0]), FloatConvert(parts[1]), FloatConvert(parts[2]), FloatConvert(parts[3])};
}

Color ColorConvertFor16(std::string_view text) {
  if (text.empty()) return {0, 0, 0, 1};
  auto part = [&](size_t at) {
    int value = 0;
    // A pair that would run past the end is replaced by "?", which is no digit, so a short text
    // throws too.
    for (char c : at + 2 <= text.size() ? text.substr(at, 2) : "?") {
      const size_t digit = std::string_view("0123456789abcdef").find(c >= 'A' && c <= 'F' ? char(c + 'a' - 'A') : c);
      if (digit == std::string_view::npos) throw std::invalid_argument("\"" + std::string(text) + "\" is no colour");
      value = value * 16 + int(digit);
    }
    return float(value) / 255;
  };
  // The digits begin at index 1, after the "#": "#FF8000" gives 1, 128/255 and 0.
  return {part(1), part(3), part(5), 1};
}

}  // namespace GameConvert
