#pragma once
#include <cmath>
#include <limits>
#include <stdexcept>

#include "base/math.h"
#include "base/text.h"
#include "base/variant.h"

// Converts values by the same rules everywhere. Texts: the fallback if missing or empty, 0 if malformed. Numbers:
// rounded: 2.5 becomes 2, and 3.5 becomes 4. Numbers out of range throw std::out_of_range. Variants: by
// the type they hold, or the fallback if empty.
namespace GameConvert {
template <class To, class From>
To Number(const From& from, To fallback) {
  if constexpr (std::convertible_to<From, std::string_view>) return ParseNumber<To>(from, fallback);
  else if constexpr (std::same_as<From, Variant>) {
    if (from.IsEmpty()) return fallback;
    if (from.type() == VariantType::STRING) return ParseNumber<To>(from.GetString());
    return from.IsFloatNumber() ? Number<To>(from.GetDouble(), fallback) : Number<To>(from.GetInt64(), fallback);
  } else if constexpr (std::floating_point<To>) {
    return To(from);
  } else if constexpr (std::integral<From>) {
    if (!std::in_range<To>(int64_t(from))) throw std::out_of_range("a number is too large to be converted");
    return To(from);
  } else {
    const double whole = std::nearbyint(from), end = -2.0 * double(std::numeric_limits<To>::min() / 2);
    if (!(whole >= -end && whole < end)) throw std::out_of_range("a number is too large to be converted");
    return To(whole);
  }
}
template <class From>
int IntConvert(const From& from, int fallback = 0) {
  return Number<int>(from, fallback);
}
template <class From>
int64_t LongConvert(const From& from, int64_t fallback = 0) {
  return Number<int64_t>(from, fallback);
}
template <class From>
float FloatConvert(const From& from, float fallback = 0) {
  return Number<float>(from, fallback);
}
template <class From>
double DoubleConvert(const From& from, double fallback = 0) {  // lasting
  return Number<double>(from, fallback);
}

inline bool BoolConvert(std::string_view text, bool fallback = false) { return ParseBool(text, fallback); }
inline bool BoolConvert(const char* text, bool fallback = false) { return ParseBool(text, fallback); }
inline bool BoolConvert(const std::string& text, bool fallback = false) { return ParseBool(text, fallback); }
inline bool BoolConvert(const Variant& value, bool fallback = false) {
  return value.IsEmpty() ? fallback : ParseBool(value.ToString());
}
inline bool BoolConvert(int value) { return value != 0; }
inline std::string StringConvert(const Variant& value) { return value.ToString(); }  // lasting

std::vector<std::string_view> StringSplit(std::string_view text, char separator);  // an empty text gives no parts
Vec3 Vector3Convert(std::string_view text, char separator);  // zero if there aren't exactly three parts
Vec3 Vector3Convert(const std::vector<std::string_view>& parts);
// White if there aren't exactly four parts; each is from 0 to 1.
Color ColorConvert(std::string_view text, char separator);
// Lasting: "#FF8000"; black if empty, throws std::invalid_argument if malformed.
Color ColorConvertFor16(std::string_view text);
}  // namespace GameConvert

// Sets, clears and tests bits. The index wraps around at the number of bits.
namespace GameTools {
inline int BitSet(int value, int bit) { return value | int(1u << (bit & 31)); }
inline int BitClear(int value, int bit) { return value & ~int(1u << (bit & 31)); }
inline bool BitTest(int value, int bit) { return value >> (bit & 31) & 1; }
inline int64_t BitSet(int64_t value, int bit) { return value | int64_t(uint64_t(1) << (bit & 63)); }
inline int64_t BitClear(int64_t value, int bit) { return value & ~int64_t(uint64_t(1) << (bit & 63)); }
inline bool BitTest(int64_t value, int bit) { return value >> (bit & 63) & 1; }
}  // namespace GameTools
