#pragma once
#include "platform/text/markup.h"

// Converts the sizes of a text's letters to pixels.
struct LetterScale {
  const Font* font;
  float size;        // of letters without their own size
  float styleScale;  // pixels per unit of the sizes in markup
  float SizeOf(const LetterStyle& style) const { return style.size > 0 ? style.size * styleScale : size; }
  float Advance(const MarkedText& text, const Letter& letter) const;  // rounded to whole pixels
};

struct TextLine {
  int first = 0, end = 0;  // range of letters, including the line end and blanks at the break
  float width = 0;         // without blanks at the end
  float fullWidth = 0;     // with blanks at the end, unless the line was broken there
  float size = 0;          // the size of the largest letter
  bool splitsWord = false;  // the line ends inside a word that is too long for any line
};

// Breaks a text into lines no wider than `limit`. Latin text breaks at blanks. Chinese text breaks anywhere, except
// before closing or after opening signs. Words that are too long for any line are split where the line is full.
void BreakLines(const MarkedText& text, const LetterScale& scale, float limit, std::vector<TextLine>& lines);

bool IsBlank(char32_t code);  // true if lines may break there, so false for no-break spaces
