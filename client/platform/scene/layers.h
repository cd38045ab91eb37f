#pragma once
#include <string_view>

// Each node is on one of 32 layers. Cameras, lights and rays select layers by a bit mask.
int LayerNumber(std::string_view name);  // -1 if there is no such layer
inline unsigned LayerMask(int number) { return 1u << (number & 31); }

// A selection of layers. In sheets: "all", "UI;Effect", "all;-UI;-HideLayer".
struct Layers {
  unsigned mask = ~0u;
  Layers(unsigned bits = ~0u) : mask(bits) {}
  operator unsigned&() { return mask; }
  operator unsigned() const { return mask; }
  bool Has(int layer) const { return mask & LayerMask(layer); }
};
void Parse(std::string_view text, Layers& layers);
