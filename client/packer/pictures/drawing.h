#pragma once
#include <string>

#include "platform/draw/texture.h"

// Draws an SVG document as a picture of that size. Throws a runtime_error if it can't be drawn.
Ref<Texture> Draw(const std::string& document, int width, int height);
