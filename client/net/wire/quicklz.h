#pragma once
#include <cstdint>
#include <span>
#include <vector>

// Reads and writes QuickLZ 1.5.0 blocks of levels 1 and 3. The server packs its large messages this way. Blocks aren't
// trusted: each access is checked, and damaged blocks give no result.

// Returns the unpacked size according to the block's header. 0 if the header is damaged.
size_t UnpackedSize(std::span<const uint8_t> block);

// Returns false if the block is damaged or would unpack to more than `limit` bytes. `out` is then empty.
bool Unpack(std::span<const uint8_t> block, size_t limit, std::vector<uint8_t>& out);

// Returns a block of level 3, or an uncompressed block if that is shorter.
std::vector<uint8_t> Pack(std::span<const uint8_t> bytes);
