#pragma once
#include "packer/maker.h"
#include "platform/draw/texture.h"

// Adds a texture, and beside it the same as blocks for graphics cards, see platform/draw/compressed_texture.h; none of
// whole screens.
void AddTexture(NewBundle& bundle, const std::string& name, const Texture& texture);
