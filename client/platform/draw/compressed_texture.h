#pragma once
#include "platform/draw/texture.h"

// A picture in the ASTC format that graphics cards read directly. Each block has 16 bytes, for 4 x 4 pixels, or 6 x 6
// in paintings. The lowest row comes first.
class TextureBlocks : public Asset {
 public:
  std::vector<std::string> levels;  // in full size, half size, and so on; empty once the card has them
  int edge = 4;  // pixels per side of a block
  void Load(std::string data) override;
  static std::string Save(const std::vector<std::string>& levels, int edge = 4);
};

// A texture that also has such blocks, in the asset "NAME blocks". On devices that read them, it takes a quarter of the
// memory and no decoding. Other devices, and code that needs pixels, use the normal picture.
class CompressedTexture : public Texture {
 public:
  static inline bool areRead = false;  // true if the graphics device reads such blocks
  void Load(std::string data) override;
  // Returns none if there are no blocks, or if the card has them already.
  static Ref<TextureBlocks> BlocksOf(const Texture& texture);

 private:
  Ref<TextureBlocks> blocks_;
};
