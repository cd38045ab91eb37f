#pragma once
#include <unordered_map>

#include "platform/draw/texture.h"
#include "platform/text/font.h"

// The texture with the letters of all texts. A letter is drawn into it on first use, at its size on the screen in
// pixels. When the texture is full, a new one begins, which may be larger. Texts built with the old one keep it. Main
// thread.
class GlyphAtlas {
 public:
  struct Cell {
    int x = 0, y = 0, width = 0, height = 0;  // in the texture, from its lower left corner
    int left = 0, bottom = 0;                 // from the pen to the lower left corner
  };
  explicit GlyphAtlas(int size = 1024, int largest = 4096);
  static GlyphAtlas& Shared();

  const Cell& Get(const Font& font, uint32_t glyph, Font::Look look);  // the result is valid until the next call
  const Ref<Texture>& Picture() const { return texture_; }  // contains white letters

 private:
  Cell Place(const Font::Picture& picture);
  void Start();

  Ref<Texture> texture_;
  int size_, largest_;
  // The place of the next letter; letters fill rows from the lower left corner.
  int penX_ = 0, penY_ = 0, rowHeight_ = 0;
  std::unordered_map<uint64_t, Cell> cells_;
};
