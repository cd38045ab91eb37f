#pragma once
#include "platform/draw/texture.h"

// An icon from a white drawing of 512 x 512: tinted by its material, darker at the foot, with a dark
// rim, so that it is seen on paper as well as on cloth. `drawing` is the inside of an SVG document that paints in
// "currentColor".
Ref<Texture> DrawIcon(std::string drawing, std::string_view tint, int size);  // throws when it cannot be drawn
std::vector<std::string> Tints();
std::string_view TintOf(std::string_view material);  // "#DCE3E6" for "iron"; empty for an unknown one
