#pragma once
#include <string_view>
#include <vector>

#include "base/math.h"
#include "platform/text/font.h"

// Texts may contain markup:
//
//   <color=#A83325>, <color=#A8332580>, <color=red>, <b>, <i>, <size=40>   end with their closing tags
//   <material=2>                                           allowed, but has no effect
//   1.2<tens=4>, 3<time=d>                                 units of numbers: see amounts.h
//   <quad material=2 size=32 x=0.1 y=0.1 width=1 height=1/>   a picture between letters
//
// Unknown tags are shown as text. Tags keep their entries in the list of letters, but have no glyph.
struct LetterStyle {
  float size = 0;  // 0: the size of the text
  bool bold = false, italic = false;
  bool colored = false;
  Color color, light;  // only if `colored`; light texts use `light`
  bool picture = false;
  Box2 cell;           // for pictures: x and y in the texture, width and height as shares of the size
};

struct MarkedText {
  std::vector<Letter> letters;  // one for each UTF-16 unit of the text
  std::vector<LetterStyle> styles{1};
};
void ReadMarkup(std::string_view text, bool rich, MarkedText& marked);
std::string WithoutMarkup(std::string_view text);  // removes all tags
// Removes tags and numbers, so that texts with a running count stay equal.
std::string WithoutNumbers(std::string_view text);
