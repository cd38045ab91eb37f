#include <algorithm>
#include <array>
#include <bit>
#include <cstring>
#include <utility>

#include "net/wire/quicklz.h"

// Packs blocks of level 3. quicklz.cpp describes the groups, and its FarMatches the matches.

namespace {
constexpr size_t LastLiterals = 4, Nearest = 3, Shortest = 3;
constexpr int MostTries = 16;  // limits the search among places with the same beginning

// The five formats of a match. The lowest bits of its number tell the format.
struct Way {
  size_t bytes, farthest, longest;
  uint32_t (*write)(size_t distance, size_t length);
};
constexpr Way Ways[] = {
    {1, 0x3F, 3, [](size_t distance, size_t) { return uint32_t(distance << 2); }},
    {2, 0x3FFF, 3, [](size_t distance, size_t) { return uint32_t(distance << 2 | 1); }},
    {2, 0x3FF, 18, [](size_t distance, size_t length) { return uint32_t(distance << 6 | (length - 3) << 2 | 2); }},
    {3, 0x1FFFF, 33, [](size_t distance, size_t length) { return uint32_t(distance << 7 | (length - 2) << 2 | 3); }},
    {4, 0x1FFFF, 258, [](size_t distance, size_t length) { return uint32_t(distance << 15 | (length - 3) << 7 | 3); }},
};

// The best item at a place of the input: a match or a literal byte.
struct Item {
  uint32_t bitsToEnd = 0;  // the smallest size from here to the end, in bits
  const Way* way = nullptr;
  size_t distance = 0, length = 1;
};

// For each place, finds the previous place with the same three bytes, as position + 1; 0: none. A few results may be
// wrong, because places with equal hashes are confused.
std::vector<uint32_t> PlacesBefore(std::span<const uint8_t> bytes) {
  std::array<uint32_t, 1 << 14> last{};
  std::vector<uint32_t> before(bytes.size());
  for (size_t place = 0; place + Shortest <= bytes.size(); ++place) {
    const uint32_t start = bytes[place] | bytes[place + 1] << 8 | bytes[place + 2] << 16;
    before[place] = std::exchange(last[start * 0x9E3779B1u >> 18], uint32_t(place + 1));
  }
  return before;
}

// Returns the number of equal bytes.
size_t Same(const uint8_t* one, const uint8_t* other, size_t most) {
  size_t same = 0;
  for (uint64_t a, b; same + sizeof a <= most; same += sizeof a) {
    std::memcpy(&a, one + same, sizeof a);
    std::memcpy(&b, other + same, sizeof b);
    if (a != b) return same + size_t(std::countr_zero(a ^ b)) / 8;
  }
  while (same < most && one[same] == other[same]) ++same;
  return same;
}

// Works backwards, so that the cost of everything after a place is already known.
std::vector<Item> ShortestItems(std::span<const uint8_t> bytes) {
  const std::vector<uint32_t> before = PlacesBefore(bytes);
  const uint8_t* input = bytes.data();
  std::vector<Item> items(bytes.size() + 1);
  for (size_t place = bytes.size(); place-- > 0;) {
    Item& item = items[place];
    item.bitsToEnd = items[place + 1].bitsToEnd + 9;  // includes its bit in the control word
    if (place + LastLiterals + Shortest > bytes.size()) continue;
    const size_t most = std::min(bytes.size() - LastLiterals - place, Ways[4].longest);
    size_t longest = Shortest - 1;  // matches farther away must be longer than this
    uint32_t earlier = before[place];
    for (int tries = 0; earlier && tries < MostTries && longest < most; ++tries, earlier = before[earlier - 1]) {
      const size_t from = earlier - 1, distance = place - from;
      if (distance > Ways[4].farthest) break;
      if (distance < Nearest || input[from + longest] != input[place + longest]) continue;
      const size_t same = Same(input + from, input + place, most);
      if (same <= longest) continue;
      longest = same;
      for (const Way& way : Ways) {
        if (distance > way.farthest) continue;
        const size_t length = std::min(same, way.longest);
        const uint32_t bits = items[place + length].bitsToEnd + uint32_t(way.bytes) * 8 + 1;
        if (bits < item.bitsToEnd) item = {bits, &way, distance, length};
      }
    }
  }
  return items;
}

std::vector<uint8_t> Block(uint8_t flags, size_t unpackedSize, std::span<const uint8_t> body) {
  constexpr size_t head = 9;
  const uint32_t sizes[] = {uint32_t(body.size() + head), uint32_t(unpackedSize)};
  std::vector<uint8_t> block(head + body.size());
  block[0] = flags;
  std::memcpy(&block[1], sizes, sizeof sizes);
  std::ranges::copy(body, block.begin() + head);
  return block;
}
}  // namespace

std::vector<uint8_t> Pack(std::span<const uint8_t> bytes) {
  const std::vector<Item> items = ShortestItems(bytes);
  std::vector<uint8_t> body;
  body.reserve(bytes.size());
  for (size_t place = 0; place < bytes.size();) {
    const size_t control = body.size();
    uint32_t matches = 1u << 31;
    body.resize(control + 4);
    for (int bit = 0; bit < 31 && place < bytes.size(); ++bit) {
      const Item& item = items[place];
      const uint32_t written = item.way ? item.way->write(item.distance, item.length) : bytes[place];
      const auto* its = reinterpret_cast<const uint8_t*>(&written);
      body.insert(body.end(), its, its + (item.way ? item.way->bytes : 1));
      matches |= uint32_t(item.way != nullptr) << bit;
      place += item.length;
    }
    std::memcpy(&body[control], &matches, 4);
  }
  if (body.size() < bytes.size()) return Block(0x4F, bytes.size(), body);  // level 3 with a long header
  return Block(0x4E, bytes.size(), bytes);  // the same, but uncompressed
}
