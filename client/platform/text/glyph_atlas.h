#pragma once
#include <unordered_map>

#include "platform/draw/texture.h"
#include "platform/text/font.h"

// The picture from which all texts take their letters. A letter is drawn into it when it is first
// asked for, at the size in pixels at which it appears on the screen. When the picture is full, a new
// one begins, larger if it may grow; what was built from the old one keeps it. Main thread.
class GlyphAtlas {
 public:
  struct Cell {
    int x = 0, y = 0, width = 0, height = 0;  // in the texture, from its lower left corner
    int left = 0, bottom = 0;                 // of the lower left corner, from the pen
  };
  explicit GlyphAtlas(int size = 1024, int largest = 4096);
  static GlyphAtlas& Shared();

  const Cell& Get(const Font& font, uint32_t glyph, Font::Look look);  // valid until the next call
  const Ref<Texture>& Picture() const { return texture_; }  // white letters

 private:
  Cell Place(const Font::Picture& picture);
  void Start();

  Ref<Texture> texture_;
  int size_, largest_;
  int penX_ = 0, penY_ = 0, rowHeight_ = 0;  // letters stand in rows, from the lower left corner on
  std::unordered_map<uint64_t, Cell> cells_;
};
