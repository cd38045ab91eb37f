#pragma once
#include "platform/draw/texture.h"

// A picture as graphics cards read it: ASTC, blocks of 4 x 4 pixels, 6 x 6 of painted ones, 16 bytes each; the lowest
// row first.
class TextureBlocks : public Asset {
 public:
  std::vector<std::string> levels;  // in full size, half of it, and so on; empty once it has been sent
  int edge = 4;  // of a block
  void Load(std::string_view data) override;
  static std::string Save(const std::vector<std::string>& levels, int edge = 4);
};

// A texture with such blocks beside it, the asset "NAME blocks". A device that reads them needs a quarter of the
// memory and has nothing to decode; all others, and whoever asks for pixels, take the plain picture.
class CompressedTexture : public Texture {
 public:
  static inline bool areRead = false;  // set by the device that draws
  void Load(std::string_view data) override;
  static Ref<TextureBlocks> BlocksOf(const Texture& texture);  // none: it has none, or they have been sent

 private:
  Ref<TextureBlocks> blocks_;
};
