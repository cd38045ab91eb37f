#pragma once
#include <string>

#include "platform/draw/texture.h"

// An SVG document as a picture of that size; throws a runtime_error when it cannot be drawn.
Ref<Texture> Draw(const std::string& document, int width, int height);
