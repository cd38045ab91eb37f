#pragma once
#include "base/msgpack.h"

// Writes integers that are mostly small so that a bundle can compress them well: first the lowest byte of each, then
// the next bytes. For a steadily growing list, write the differences between its numbers.
void WriteSmall(MsgWriter& out, const std::vector<int32_t>& numbers);
void ReadSmall(MsgReader& in, std::vector<int32_t>& numbers);  // throws std::runtime_error if the data is damaged
