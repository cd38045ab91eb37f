/*
 * Packs integers as planes of bytes. Numbers near zero, negative ones too, are first mapped to
 * small unsigned ones; then come the lowest bytes of all, then the next bytes, with as many planes
 * as the highest number needs.
 */
#include "platform/assets/number_lists.h"

#include <algorithm>

// Maps 0, -1, 1, -2 to 0, 1, 2, 3.
static uint32_t Unsigned(int32_t number) { return uint32_t(number) << 1 ^ uint32_t(number >> 31); }
// The bracket is all ones for odd numbers, which inverts the half: 3 gives 1 with all bits
// flipped, which is -2.
static int32_t Signed(uint32_t number) { return int32_t(number >> 1 ^ (0 - (number & 1))); }

void WriteSmall(MsgWriter& out, const std::vector<int32_t>& numbers) {
  uint32_t highest = 0;
  for (int32_t number : numbers) highest = std::max(highest, Unsigned(number));
  std::string bytes;
  int width = 0;
  // The list 1, -2, 200 maps to 2, 3, 400. 400 needs two bytes, so the planes are 2, 3, 144 and 0,
  // 0, 1. An empty list still gets width 1, which ReadSmall insists on. The limit of 4 is tested
  // first because a shift by 32 bits is undefined.
  do {
    for (int32_t number : numbers) bytes += char(Unsigned(number) >> width * 8);
    ++width;
  } while (width < 4 && highest >> width * 8);
  Write(out, width);
  out.WriteText(bytes);
}

void ReadSmall(MsgReader& in, std::vector<int32_t>& numbers) {
  const auto width = in.ReadNumber<uint32_t>();
  const std::string_view bytes = in.ReadText();
  // The range is tested first, as a width of 0 would divide by zero.
  if (width < 1 || width > 4 || bytes.size() % width) throw std::runtime_error("a list with half an entry");
  const size_t count = bytes.size() / width;
  numbers.resize(count);
  const char* from = bytes.data();
  for (size_t i = 0; i < count; ++i) {
    uint32_t number = 0;
    for (uint32_t k = 0; k < width; ++k) number |= uint32_t(uint8_t(from[k * count + i])) << k * 8;
    numbers[i] = Signed(number);
  }
}
