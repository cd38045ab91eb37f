#pragma once  // To make a colour from content or a server readable on its background: Readable(color, around)
#include "base/math.h"

// Both keep the hue, and different colours stay different. Colours that are readable already stay unchanged.
Color OnPaper(const Color& color);
Color OnCloth(const Color& color);

// Light text is on cloth, dark text on paper.
bool IsLight(const Color& color);
inline Color Readable(const Color& color, const Color& around) {
  return IsLight(around) ? OnCloth(color) : OnPaper(color);
}
