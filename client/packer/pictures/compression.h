#pragma once
#include "packer/maker.h"
#include "platform/draw/texture.h"

// Adds a texture, and a second version as blocks for graphics cards, see platform/draw/compressed_texture.h. Pictures
// for the whole screen get no second version.
void AddTexture(NewBundle& bundle, const std::string& name, const Texture& texture);
