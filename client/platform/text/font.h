#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "platform/assets/asset.h"

struct hb_font_t;
struct hb_buffer_t;
struct FT_FaceRec_;

// A character of a text, as the game counts them (a UTF-16 unit), with its glyph.
struct Letter {
  static constexpr uint32_t none = ~0u;
  char32_t code = 0;      // 0 takes no space: markup, or the second half of a large character
  uint32_t glyph = none;  // also none for an accent that is part of its letter's glyph
  int advance = 0, x = 0, y = 0;  // in units of the font
  int style = 0;          // an index of styles, see markup.h
  bool isLent = false;    // the glyph comes from the default font
};

// A TrueType or OpenType font. If its file is missing or damaged, the log says so once, and all letters are boxes.
// Main thread.
class Font : public Asset {
 public:
  static Ref<Font> Default();  // has Latin and Chinese letters
  static Ref<Font> Open(const std::string& path);
  Font() = default;
  ~Font() override;
  void Load(std::string data) override;  // `data` is a font file; of a collection, the first face is used

  // Finds the glyphs and places of a run of letters. Missing glyphs come from the default font.
  void Shape(std::span<Letter> letters) const;
  float UnitsPerEm() const { return unitsPerEm_; }
  float Middle() const { return middle_; }  // the middle of letters above the baseline, as a share of the font size

  struct Look {
    int size64 = 0;  // in 64ths of a pixel
    bool bold = false, italic = false;
  };
  struct Picture {  // alpha values, the highest row first
    int width = 0, height = 0;
    int left = 0, top = 0;  // the upper left corner relative to the pen, with y upwards
    std::vector<uint8_t> alpha;
  };
  Picture Draw(uint32_t glyph, Look look) const;

  const int number = NextNumber();  // unique for each font during a run of the program

 private:
  static int NextNumber();
  void Close();
  void ShapeOwn(std::span<Letter> letters) const;
  std::string bytes_;
  hb_font_t* shapes_ = nullptr;
  FT_FaceRec_* face_ = nullptr;
  float unitsPerEm_ = 1000, middle_ = 0.35f;
};
