/*
 * Turns characters into glyphs with HarfBuzz and glyphs into alpha pictures with FreeType, both
 * working on the same font file in memory. Load makes the objects of the two libraries. Shape then
 * fills in glyphs and widths in units of the font and borrows missing ones from the default font,
 * and Draw makes the picture of one glyph at a given size. A font that failed to load stays
 * usable: Shape gives its letters one fixed width, and Draw makes boxes. The number of a lent
 * glyph counts in the default font, so it must be drawn with that one.
 */
#include "platform/text/font.h"

#include <ft2build.h>
#include <hb-ot.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <atomic>
#include <cmath>
#include <fstream>
#include <mutex>
#include <stdexcept>

#include "base/log.h"
#include "platform/device/files.h"

REGISTER(Font);

// The path of the package fonts-wqy-microhei. A font in the game's folder is used first.
static const char* const defaultPaths[] = {"fonts/default.ttc", "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"};

static FT_Library Library() {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

// Guards the creation and destruction of faces, because bundles load fonts on other threads.
static std::mutex facesLock;

int Font::NextNumber() {
  static std::atomic<int> latest = 0;
  return ++latest;
}

Ref<Font> Font::Default() {
  static const Ref<Font> font = [] {
    for (const char* path : defaultPaths)
      if (std::ifstream(path)) return Open(path);
    LogError("no font for texts: install the package fonts-wqy-microhei");
    // Has no file loaded, so its letters are boxes. The result is kept, so later calls don't look
    // for a font again.
    return New<Font>();
  }();
  return font;
}

Ref<Font> Font::Open(const std::string& path) {
  Ref<Font> font = New<Font>();
  font->name = path;
  try {
    font->Load(Files::Read(path));
  } catch (const std::exception& error) {
    LogError("font " + path + ": " + error.what() + "; letters are shown as boxes");
  }
  return font;
}

void Font::Close() {
  if (shapes_) hb_font_destroy(std::exchange(shapes_, nullptr));
  std::scoped_lock hold(facesLock);
  if (face_) FT_Done_Face(std::exchange(face_, nullptr));
}
Font::~Font() { Close(); }

void Font::Load(std::string data) {
  // Neither library copies the bytes of the file, so the old objects have to go before bytes_
  // changes.
  Close();
  bytes_ = std::move(data);
  std::unique_lock hold(facesLock);
  const bool failed =
      FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(bytes_.data()), long(bytes_.size()), 0, &face_);
  // Close takes the same lock, and one thread must not lock a std::mutex twice.
  hold.unlock();
  if (failed || !FT_IS_SCALABLE(face_)) {
    Close();
    throw std::runtime_error("not a font that can be read");
  }
  hb_blob_t* blob = hb_blob_create(bytes_.data(), unsigned(bytes_.size()), HB_MEMORY_MODE_READONLY, nullptr, nullptr);
  hb_face_t* face = hb_face_create(blob, 0);
  shapes_ = hb_font_create(face);
  hb_face_destroy(face);
  hb_blob_destroy(blob);
  unitsPerEm_ = float(std::max<int>(1, face_->units_per_EM));
  // The descender is usually negative: 900 and -200 at 1000 units per em give 0.35.
  middle_ = float(face_->ascender + face_->descender) / 2 / unitsPerEm_;
}

void Font::Shape(std::span<Letter> letters) const {
  ShapeOwn(letters);
  const Font& lender = *Default();
  if (&lender == this || !shapes_) return;
  // Converts to this font's units. With 1000 here and 2048 in the default font, a width of 1024
  // becomes 500.
  const float scale = unitsPerEm_ / lender.unitsPerEm_;
  const auto isMissing = [](const Letter& letter) { return letter.glyph == 0; };
  for (auto first = letters.begin(); (first = std::find_if(first, letters.end(), isMissing)) != letters.end();) {
    const std::span lent(first, std::find_if_not(first, letters.end(), isMissing));
    // ShapeOwn takes any other value for a glyph that is already placed and would only add to the
    // width.
    for (Letter& letter : lent) letter.glyph = Letter::none;
    lender.ShapeOwn(lent);
    for (Letter& letter : lent) {
      letter.isLent = true;
      for (int* units : {&letter.advance, &letter.x, &letter.y}) *units = int(std::lround(float(*units) * scale));
    }
    // Goes on behind the run, because letters that the default font lacks too keep glyph 0 and
    // would be found again forever.
    first = lent.end();
  }
}

void Font::ShapeOwn(std::span<Letter> letters) const {
  if (!shapes_) {
    for (Letter& letter : letters)
      if (letter.code) {
        letter.glyph = letter.code == ' ' ? Letter::none : 0;
        letter.advance = int(unitsPerEm_ * 0.6f);
      }
    return;
  }
  // One buffer serves all calls, so shaping has to stay on one thread.
  static hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_clear_contents(buffer);
  hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
  // Keeps accents in clusters of their own, so that a glyph's cluster is the index of its letter.
  // Letters of code 0 are left out below, and the others still keep their index in `letters`.
  hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
  for (size_t i = 0; i < letters.size(); ++i)
    if (letters[i].code) hb_buffer_add(buffer, letters[i].code, unsigned(i));
  hb_buffer_guess_segment_properties(buffer);
  // The guess may be right to left, which would reverse the order of the glyphs.
  hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
  // Texts may mix Chinese and Latin.
  if (hb_buffer_get_script(buffer) == HB_SCRIPT_HAN) hb_buffer_set_script(buffer, HB_SCRIPT_LATIN);

  // Each character needs its own glyph, so ligatures are off. Digits are as high as capitals.
  static const hb_feature_t features[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END},
      {HB_TAG('c', 'l', 'i', 'g'), 0, 0, HB_FEATURE_GLOBAL_END},
      {HB_TAG('l', 'n', 'u', 'm'), 1, 0, HB_FEATURE_GLOBAL_END}};
  hb_shape(shapes_, buffer, features, std::size(features));

  const auto isGap = [](const Letter& letter) { return letter.code == ' ' || letter.code == 0xA0; };
  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
  for (unsigned i = 0; i < count; ++i) {
    Letter& letter = letters[infos[i].cluster];
    if (letter.glyph != Letter::none) {  // a character made of several glyphs; only the first one is shown
      letter.advance += places[i].x_advance;
      continue;
    }
    letter.glyph = infos[i].codepoint;
    letter.advance = places[i].x_advance;
    // Next to a space, letters keep their full width. Otherwise rounding to whole pixels could join two words.
    if (isGap(letter) || (i + 1 < count && isGap(letters[infos[i + 1].cluster])))
      letter.advance = std::max(letter.advance, hb_font_get_glyph_h_advance(shapes_, letter.glyph));
    letter.x = places[i].x_offset;
    letter.y = places[i].y_offset;
  }
}

// Draws the outline of a box, for letters that no font has.
static Font::Picture DrawBox(Font::Look look) {
  float size = float(look.size64) / 64;
  int width = std::max(3, int(size * 0.5f)), height = std::max(3, int(size * 0.7f));
  Font::Picture box{
      width, height, std::max(1, int(size * 0.05f)), height, std::vector<uint8_t>(size_t(width * height))};
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x)
      if (x == 0 || y == 0 || x == width - 1 || y == height - 1) box.alpha[size_t(y * width + x)] = 255;
  return box;
}

Font::Picture Font::Draw(uint32_t glyph, Look look) const {
  if (!face_) return DrawBox(look);
  FT_Set_Char_Size(face_, 0, std::max(64, look.size64), 72, 72);
  // Refuses bitmaps that the font may contain, because leaning and emboldening work on outlines.
  if (FT_Load_Glyph(face_, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return DrawBox(look);
  FT_GlyphSlot slot = face_->glyph;
  if (look.italic) {
    // In 16.16 fixed point, 0x3000 is 0.1875, so a point 16 pixels up moves 3 pixels to the right.
    FT_Matrix lean{0x10000, 0x3000, 0, 0x10000};
    FT_Outline_Transform(&slot->outline, &lean);
  }
  // At 20 pixels, size64 is 1280, which adds 64 (one pixel) to the width and 32 (half a pixel) to
  // the height.
  if (look.bold) FT_Outline_EmboldenXY(&slot->outline, look.size64 / 20, look.size64 / 40);
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return DrawBox(look);
  const FT_Bitmap& bitmap = slot->bitmap;
  Picture picture{int(bitmap.width), int(bitmap.rows), slot->bitmap_left, slot->bitmap_top, {}};
  picture.alpha.reserve(bitmap.width * bitmap.rows);
  for (unsigned y = 0; y < bitmap.rows; ++y) {
    // Rows may be padded, so the step from row to row is the pitch and not the width.
    const uint8_t* row = bitmap.buffer + int(y) * bitmap.pitch;
    picture.alpha.insert(picture.alpha.end(), row, row + bitmap.width);
  }
  return picture;
}
