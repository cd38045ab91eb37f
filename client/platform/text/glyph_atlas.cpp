/*
 * Packs drawn glyphs into one texture, row by row, and remembers where each lies, so that Get
 * draws a glyph only if its key is new. When no room is left, Place doubles the size up to
 * largest_ and starts with an empty texture, even if the size can't grow. Cells fetched before
 * that don't belong to the new texture and must be fetched again.
 */
#include "platform/text/glyph_atlas.h"

#include <algorithm>

GlyphAtlas::GlyphAtlas(int size, int largest) : size_(size), largest_(largest) { Start(); }

void GlyphAtlas::Start() {
  texture_ = New<Texture>();
  texture_->name = "letters";
  texture_->alphaOnly = true;
  texture_->width = texture_->height = size_;
  texture_->pixels.assign(size_t(size_) * size_t(size_), 0);
  cells_.clear();
  penX_ = penY_ = rowHeight_ = 0;
}

GlyphAtlas& GlyphAtlas::Shared() {
  static GlyphAtlas atlas;
  return atlas;
}

const GlyphAtlas::Cell& GlyphAtlas::Get(const Font& font, uint32_t glyph, Font::Look look) {
  // Font, glyph, size, bold and italic get 16, 24, 22, 1 and 1 bits, which fill the 64.
  uint64_t key = uint64_t(font.number) << 48 | uint64_t(glyph & 0xFFFFFF) << 24 |
      uint64_t(look.size64 & 0x3FFFFF) << 2 | uint64_t(look.bold) << 1 | uint64_t(look.italic);
  auto found = cells_.find(key);
  if (found != cells_.end()) return found->second;
  Cell cell = Place(font.Draw(glyph, look));  // may clear `cells_`
  return cells_[key] = cell;
}

// Keeps one transparent pixel between letters, because smooth drawing mixes neighbouring pixels.
GlyphAtlas::Cell GlyphAtlas::Place(const Font::Picture& picture) {
  Cell cell{0, 0, picture.width, picture.height, picture.left, picture.top - picture.height};
  if (picture.width == 0 || picture.height == 0) return cell;
  for (;;) {
    if (penX_ + picture.width > size_) {
      penX_ = 0;
      penY_ += std::exchange(rowHeight_, 0);
    }
    if (picture.width <= size_ && penY_ + picture.height <= size_) break;
    // Even an empty texture of the largest size couldn't hold this picture, so the loop would
    // never end.
    if (size_ == largest_ && (picture.width > size_ || picture.height > size_)) return {};
    size_ = std::min(size_ * 2, largest_);
    Start();
  }
  cell.x = penX_;
  cell.y = penY_;
  for (int y = 0; y < cell.height; ++y) {
    // The picture has its highest row first, the cell its lowest.
    auto row = picture.alpha.begin() + (cell.height - 1 - y) * cell.width;
    std::copy(row, row + cell.width, texture_->pixels.begin() + (cell.y + y) * texture_->width + cell.x);
  }
  texture_->Changed(cell.y, cell.y + cell.height);
  penX_ += cell.width + 1;
  rowHeight_ = std::max(rowHeight_, cell.height + 1);
  return cell;
}
