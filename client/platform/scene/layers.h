#pragma once
#include <string_view>

// Nodes lie on one of 32 layers; cameras, lights and rays choose layers by a mask of bits.
int LayerNumber(std::string_view name);  // -1 for an unknown name
inline unsigned LayerMask(int number) { return 1u << (number & 31); }

// A choice of layers. In sheets: "all", "UI;Effect", "all;-UI;-HideLayer".
struct Layers {
  unsigned mask = ~0u;
  Layers(unsigned bits = ~0u) : mask(bits) {}
  operator unsigned&() { return mask; }
  operator unsigned() const { return mask; }
  bool Has(int layer) const { return mask & LayerMask(layer); }
};
void Parse(std::string_view text, Layers& layers);
