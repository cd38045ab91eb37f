#pragma once
#include <cstdint>
#include <span>
#include <vector>

// Opens and makes QuickLZ 1.5.0 blocks of levels 1 and 3, in which the server packs its large messages.
// Blocks are foreign bytes: every read and write is checked, and a damaged block gives nothing.

// What the block says it unpacks to; 0 when its head is damaged.
size_t UnpackedSize(std::span<const uint8_t> block);

// False for a damaged block and for one that unpacks to more than `limit` bytes; `out` is then empty.
bool Unpack(std::span<const uint8_t> block, size_t limit, std::vector<uint8_t>& out);

// The bytes as one block of level 3, or stored as they are where that is shorter.
std::vector<uint8_t> Pack(std::span<const uint8_t> bytes);
