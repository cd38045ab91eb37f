#pragma once  // To have a colour that content or a server chose read well where it stands: Readable(color, around)
#include "base/math.h"

// The hue stays, and colours that differ stay different; what reads well there is left as it is.
Color OnPaper(const Color& color);
Color OnCloth(const Color& color);

// Where the words around are light they stand on cloth, else on paper.
bool IsLight(const Color& color);
inline Color Readable(const Color& color, const Color& around) {
  return IsLight(around) ? OnCloth(color) : OnPaper(color);
}
