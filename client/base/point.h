#pragma once
#include <cstdint>
#include <optional>
#include <string>

// A position from the server. It has only the coordinates that its message needs.
struct MivoPoint {
  std::optional<float> x, y, z;  // y is the height
  std::optional<float> o;        // the direction that it faces

  bool operator==(const MivoPoint&) const = default;
  std::string ToString() const;  // "x:1.5 z:2", or "none"
};

// Coordinates are sent as a sign and a number of tenths: bit 15 (or 7) means negative.
struct TypeConvert {
  static float WORD_TO_FLOAT(uint16_t word);
  static float BYTE_TO_FLOAT(uint8_t byte);
  static uint16_t FLOAT_TO_WORD(float value);  // from -3276.7 to 3276.7
  static uint8_t FLOAT_TO_BYTE(float value);   // from -12.7 to 12.7
  static bool IS_WORD_NEGATIVE(uint16_t word) { return word & 0x8000; }  // lasting
  static bool IS_BYTE_NEGATIVE(uint8_t byte) { return byte & 0x80; }  // lasting
  static float SIGN_WORD_TO_FLOAT(uint16_t word) { return float(word & 0x7FFF); }  // lasting: without sign and scale
  static float SIGN_BYTE_TO_FLOAT(uint8_t byte) { return float(byte & 0x7F); }  // lasting

  static int getServerTimeFormSecond(float seconds);  // in milliseconds, rounded to hundreds, at least 100
  static std::string IdentToString(int64_t id);       // "[low-high]"
};
