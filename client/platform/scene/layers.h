#pragma once
#include <string_view>

// Nodes lie on one of 32 layers; cameras, lights and rays choose layers by a mask of bits.
int LayerNumber(std::string_view name);  // -1 for an unknown name
std::string_view LayerName(int number);  // "" for a layer without a name
inline unsigned LayerMask(int number) { return 1u << (number & 31); }
