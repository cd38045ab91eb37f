#pragma once
#include "platform/draw/texture.h"

// Draws an icon from a white drawing of 512 x 512 pixels: in the colour of its material, darker at the bottom, with a
// dark rim that makes it visible on any background. `drawing` is the content of an SVG document that uses
// "currentColor".
Ref<Texture> DrawIcon(std::string drawing, std::string_view tint, int size);  // throws if it can't be drawn
std::vector<std::string> Tints();
std::string_view TintOf(std::string_view material);  // returns "#DCE3E6" for "iron", or "" if it is unknown
