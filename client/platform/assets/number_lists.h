#pragma once
#include "base/msgpack.h"

// Whole numbers that are mostly small, for a bundle that shrinks what it holds: the lowest bytes of all come first,
// then the next ones, so what is alike stands together. Write a steady list as the steps between its numbers.
void WriteSmall(MsgWriter& out, const std::vector<int32_t>& numbers);
void ReadSmall(MsgReader& in, std::vector<int32_t>& numbers);  // damaged ones throw std::runtime_error
