#pragma once
#include <cstdint>
#include <span>
#include <vector>

// Opens QuickLZ 1.5.0 blocks of levels 1 and 3, in which the server packs its large messages.
// Blocks are foreign bytes: every read and write is checked, and a damaged block gives nothing.

// What the block says it unpacks to; 0 when its head is damaged.
size_t UnpackedSize(std::span<const uint8_t> block);

// False for a damaged block and for one that unpacks to more than `limit` bytes; `out` is then empty.
bool Unpack(std::span<const uint8_t> block, size_t limit, std::vector<uint8_t>& out);

// A block that holds the bytes as they are. Whoever opens packed blocks opens this one too.
std::vector<uint8_t> StoredBlock(std::span<const uint8_t> bytes);
