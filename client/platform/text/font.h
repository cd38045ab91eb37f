#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "platform/assets/asset.h"

struct hb_font_t;
struct hb_buffer_t;
struct FT_FaceRec_;

// One character of a text as the game counts them, a UTF-16 unit, and the glyph that shows it.
struct Letter {
  static constexpr uint32_t none = ~0u;
  char32_t code = 0;      // 0 takes no place: markup, and the second half of a large character
  uint32_t glyph = none;  // none also for an accent that was joined to its letter
  int advance = 0, x = 0, y = 0;  // in the font's units
  int style = 0;          // see markup.h
  bool isLent = false;    // the glyph is one of the default font
};

// The shapes of letters, from a TrueType or OpenType file. Where the file is missing or damaged the
// log says so once, and every letter is a box. Main thread.
class Font : public Asset {
 public:
  static Ref<Font> Default();  // Latin and Chinese
  static Ref<Font> Open(const std::string& path);
  Font() = default;
  ~Font() override;
  void Load(std::string_view data) override;  // the file; of a collection, the first face

  // Finds the glyphs of a run of letters and where they stand. The default font lends those that this one lacks.
  void Shape(std::span<Letter> letters) const;
  float UnitsPerEm() const { return unitsPerEm_; }
  float Middle() const { return middle_; }  // of letters above the baseline, as a part of the size

  struct Look {
    int size64 = 0;  // pixels, in 64ths
    bool bold = false, italic = false;
  };
  struct Picture {  // alpha, the highest row first
    int width = 0, height = 0;
    int left = 0, top = 0;  // its upper left corner, from the pen, y up
    std::vector<uint8_t> alpha;
  };
  Picture Draw(uint32_t glyph, Look look) const;

  const int number = NextNumber();  // tells fonts apart for as long as the program runs

 private:
  static int NextNumber();
  void Close();
  void ShapeOwn(std::span<Letter> letters) const;
  std::string bytes_;
  hb_font_t* shapes_ = nullptr;
  FT_FaceRec_* face_ = nullptr;
  float unitsPerEm_ = 1000, middle_ = 0.35f;
};
