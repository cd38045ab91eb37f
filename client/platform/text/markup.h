#pragma once
#include <string_view>
#include <vector>

#include "base/math.h"
#include "platform/text/font.h"

// Texts may carry markup:
//
//   <color=#A83325>, <color=#A8332580>, <color=red>, <b>, <i>, <size=40>, each to its closing tag
//   <material=2>                                           accepted, changes nothing
//   1.2<tens=4>, 3<time=d>                                 units of numbers: amounts.h
//   <quad material=2 size=32 x=0.1 y=0.1 width=1 height=1/>   a picture between the letters
//
// Any other tag is text. Markup keeps its places in the list of letters, without a glyph.
struct LetterStyle {
  float size = 0;  // 0: that of the text
  bool bold = false, italic = false;
  bool colored = false;
  Color color, light;   // if colored; the light one stands in light texts
  bool picture = false;
  Box2 cell;            // of a picture: x and y in its texture, width and height as parts of its size
};

struct MarkedText {
  std::vector<Letter> letters;  // one for each UTF-16 unit of the given text
  std::vector<LetterStyle> styles{1};
};
void ReadMarkup(std::string_view text, bool rich, MarkedText& marked);
std::string WithoutMarkup(std::string_view text);  // the letters alone
std::string WithoutNumbers(std::string_view text);  // nor markup: what stays the same while something is counted
