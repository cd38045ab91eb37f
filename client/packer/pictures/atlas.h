#pragma once
#include "packer/maker.h"
#include "platform/draw/texture.h"

struct Picture {
  std::string name;
  Ref<Texture> pixels;  // one that repeats gets a texture of its own
  std::vector<float> cuts;  // left, bottom, right, top; empty: none
};

// Adds the pictures as sprites, side by side on as few textures as will do. Around each its edge goes
// on for two pixels, so that nothing of its neighbours shows when it is drawn smaller or between pixels.
void AddAtlas(NewBundle& bundle, const std::string& name, std::vector<Picture> pictures, bool mipmaps);

// How far from its edges a picture has only solid pixels; -1: it has none there either.
float SolidFrom(const Texture& picture);

// Gives clear pixels the colour of their neighbours, so that edges get no dark rims.
void FillClearPixels(Texture& picture);
