#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/text.h"
#include "net/wire/framing.h"

using Bytes = std::vector<uint8_t>;

inline Bytes Hex(std::string_view text) {  // reads bytes such as "6D 01 EE EE"
  Bytes bytes;
  for (std::string_view byte : Split(text, ' '))
    if (!byte.empty()) bytes.push_back(uint8_t(std::stoi(std::string(byte), nullptr, 16)));
  return bytes;
}

inline std::string ToHex(std::span<const uint8_t> bytes) {
  std::string text;
  char digits[4];
  for (uint8_t byte : bytes) text.append(digits, snprintf(digits, sizeof digits, "%02X ", byte));
  if (!text.empty()) text.pop_back();
  return text;
}
