#pragma once
#include "packer/maker.h"
#include "platform/draw/texture.h"

struct Picture {
  std::string name;
  Ref<Texture> pixels;  // a repeating picture gets its own texture
  std::vector<float> cuts;  // the widths of the stretchable frame's edges: left, bottom, right, top; empty: none
};

// Adds the pictures as sprites, on as few textures as possible. Each picture's edge is extended by two pixels, so that
// its neighbours don't show when it is scaled.
void AddAtlas(NewBundle& bundle, const std::string& name, std::vector<Picture> pictures, bool mipmaps);

// Returns how far from the edges all pixels are opaque, or -1 if there are no such pixels.
float SolidFrom(const Texture& picture);

// Gives transparent pixels the colour of their neighbours, so that edges don't get dark rims.
void FillClearPixels(Texture& picture);
