#pragma once
#include "platform/text/markup.h"

// How large the letters of a text appear, in pixels.
struct LetterScale {
  const Font* font;
  float size;        // of letters without a size of their own
  float styleScale;  // pixels for each unit of the sizes that markup gives
  float SizeOf(const LetterStyle& style) const { return style.size > 0 ? style.size * styleScale : size; }
  float Advance(const MarkedText& text, const Letter& letter) const;  // whole pixels
};

struct TextLine {
  int first = 0, end = 0;  // letters, with the line end and the blanks at which it broke
  float width = 0;         // without blanks at its end
  float fullWidth = 0;     // with them, unless the line broke there
  float size = 0;          // of its largest letter
  bool splitsWord = false;  // it ends within a word that is too long for any line
};

// Breaks a text into lines no wider than the limit: Latin at blanks, Chinese anywhere but before
// closing and after opening signs. A word too long for any line breaks where the line is full.
void BreakLines(const MarkedText& text, const LetterScale& scale, float limit, std::vector<TextLine>& lines);

bool IsBlank(char32_t code);  // where lines may break: no-break spaces are none
