#include "net/wire/quicklz.h"

#include <algorithm>
#include <bit>
#include <cstring>

// Compressed data consists of groups. Each group has a control word and up to 31 items, one for each bit from the
// lowest on. 0 means a literal byte, 1 a match, which copies earlier output. Bit 31 is always set and ends the group.
// The last 4 bytes of the output are always literals.

namespace {
constexpr size_t Slack = 40;  // extra space after the output, because copies may write past their end

struct Head {
  size_t size = 0;  // of the header; 0 if it is damaged
  size_t blockSize = 0, unpackedSize = 0;
  bool compressed = false;
  int level = 0;
};

uint32_t Load32(const uint8_t* from) {
  uint32_t value;
  std::memcpy(&value, from, 4);
  return value;
}

Head ReadHead(std::span<const uint8_t> block) {
  if (block.size() < 3) return {};
  uint8_t flags = block[0];
  Head head{.size = flags & 2 ? 9u : 3u, .compressed = bool(flags & 1), .level = flags >> 2 & 3};
  // The other flags must say: no streaming window, then 01.
  if ((flags & 0xF0) != 0x40 || (head.level != 1 && head.level != 3) || block.size() < head.size) return {};
  head.blockSize = head.size == 9 ? Load32(&block[1]) : block[1];
  head.unpackedSize = head.size == 9 ? Load32(&block[5]) : block[2];
  if (head.blockSize < head.size || head.blockSize > block.size() || head.unpackedSize == 0) return {};
  size_t body = head.blockSize - head.size;
  // The output can be at most 82 times as large as the body.
  if (head.compressed ? head.unpackedSize > 82 * body : head.unpackedSize != body) return {};
  return head;
}

// Copies forwards, so that a match that overlaps its own output repeats it. May write up to 7 bytes too many.
void CopyMatch(uint8_t* to, size_t distance, size_t length) {
  uint8_t* end = to + length;
  if (distance < 8) {  // after the first 8 bytes, the pattern can be copied from farther back
    for (int i = 0; i < 8; ++i) to[i] = to[i - ptrdiff_t(distance)];
    to += 8;
    distance *= (distance + 7) / distance;
  }
  for (; to < end; to += 8) std::memcpy(to, to - distance, 8);
}

struct Match {
  size_t bytes = 0, distance = 0, length = 0;
};

// Level 3: a match contains its distance.
struct FarMatches {
  Match Read(uint32_t v, const uint8_t*, size_t) {
    switch (v & 3) {
      case 0: return {1, v >> 2 & 0x3F, 3};
      case 1: return {2, v >> 2 & 0x3FFF, 3};
      case 2: return {2, v >> 6 & 0x3FF, 3 + (v >> 2 & 0xF)};
    }
    if (v & 0x7C) return {3, v >> 7 & 0x1FFFF, 2 + (v >> 2 & 0x1F)};
    return {4, v >> 15, 3 + (v >> 7 & 0xFF)};
  }
  void Copied(const uint8_t*, size_t, size_t) {}
};

// Level 1: a match names a slot in a table of output positions. The reader builds this table from the places where
// items began. A position is added once the 3 bytes that determine its slot are known.
struct SlotMatches {
  uint32_t slots[4096] = {};  // position + 1; 0: empty
  size_t waiting = 0;         // the first position that hasn't been added yet

  void Enter(const uint8_t* out, size_t position) {
    uint32_t bytes = Load32(out + position) & 0xFFFFFF;
    slots[(bytes ^ bytes >> 12) & 4095] = uint32_t(position + 1);
  }
  Match Read(uint32_t v, const uint8_t* out, size_t written) {
    for (; waiting + 3 <= written; ++waiting) Enter(out, waiting);
    uint32_t source = slots[v >> 4 & 4095];
    if (source == 0) return {};
    size_t distance = written + 1 - source;
    return v & 15 ? Match{2, distance, (v & 15) + 2} : Match{3, distance, v >> 16 & 0xFF};
  }
  void Copied(const uint8_t* out, size_t from, size_t end) {
    for (; waiting <= from; ++waiting) Enter(out, waiting);
    waiting = end;
  }
};

template <class Matches>
bool UnpackBody(std::span<const uint8_t> body, uint8_t* out, size_t size) {
  Matches matches;
  const uint8_t* in = body.data();
  const uint8_t* end = in + body.size();
  size_t written = 0;
  while (written < size) {
    if (end - in < 4) return false;
    uint32_t control = Load32(in);
    in += 4;
    if (!(control >> 31)) return false;
    while (written < size) {
      size_t literals = std::min<size_t>(std::countr_zero(control), size - written);
      if (size_t(end - in) >= 32) {
        std::memcpy(out + written, in, 32);
      } else if (size_t(end - in) >= literals) {
        std::memcpy(out + written, in, literals);
      } else {
        return false;
      }
      in += literals;
      written += literals;
      control >>= literals;
      if (control == 1 || written == size) break;  // the group or the block has ended

      if (end - in < 4) return false;
      Match match = matches.Read(Load32(in), out, written);
      if (match.distance < 3 || match.distance > written) return false;
      if (match.length < 3 || match.length + 4 > size - written) return false;
      CopyMatch(out + written, match.distance, match.length);
      matches.Copied(out, written, written + match.length);
      in += match.bytes;
      written += match.length;
      control >>= 1;
    }
  }
  return true;
}
}  // namespace

size_t UnpackedSize(std::span<const uint8_t> block) { return ReadHead(block).unpackedSize; }

bool Unpack(std::span<const uint8_t> block, size_t limit, std::vector<uint8_t>& out) {
  out.clear();
  Head head = ReadHead(block);
  if (head.size == 0 || head.unpackedSize > limit) return false;
  auto body = block.subspan(head.size, head.blockSize - head.size);
  if (!head.compressed) {
    out.assign(body.begin(), body.end());
    return true;
  }
  out.resize(head.unpackedSize + Slack);
  bool whole = head.level == 1 ? UnpackBody<SlotMatches>(body, out.data(), head.unpackedSize)
                               : UnpackBody<FarMatches>(body, out.data(), head.unpackedSize);
  out.resize(whole ? head.unpackedSize : 0);
  return whole;
}
