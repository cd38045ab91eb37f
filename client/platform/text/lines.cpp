/*
 * Splits the letters of a text into lines by their measured width. Run walks the letters,
 * remembers the last place where the line may break, and when a letter overflows lets BreakBefore
 * close the line and say where to go on. Closing a line starts the next at its end, so the ranges
 * adjoin and cover the whole text. Even an empty text gives one line.
 */
#include "platform/text/lines.h"

#include <algorithm>
#include <cmath>

bool IsBlank(char32_t code) {
  return code == ' ' || code == '\t' || code == 0x3000 || (code >= 0x2000 && code <= 0x200B && code != 0x2007);
}

static bool IsWide(char32_t code) { return code >= 0x2E80; }
static bool IsClosing(char32_t code) {
  static constexpr std::u32string_view signs = U"!%),.:;?]}°·’”…‰′″›℃—、。々〉》」』】〕〗！％），．：；？］｝～ー";
  return signs.find(code) != signs.npos;
}
static bool IsOpening(char32_t code) {
  static constexpr std::u32string_view signs = U"([{‘“‹〈《「『【〔〖（［｛";
  return signs.find(code) != signs.npos;
}
// The test for '(' comes first, so a line may break before it even between Latin letters, as in
// "f(x)".
static bool MayBreak(char32_t before, char32_t after) {
  if (IsBlank(before) || after == '(') return true;
  return (IsWide(before) || IsWide(after)) && !IsClosing(after) && !IsOpening(before);
}

// A letter with 500 of 1000 font units at size 32 advances 16 pixels. Whole advances add up
// exactly, so BreakBefore can subtract them again.
float LetterScale::Advance(const MarkedText& text, const Letter& letter) const {
  const LetterStyle& style = text.styles[size_t(letter.style)];
  float size = SizeOf(style);
  if (style.picture) return std::round(size * style.cell.width);
  if (letter.code == '\t') return std::round(size * 2);
  return std::round(float(letter.advance) * size / font->UnitsPerEm());
}

namespace {
class LineBreaker {
 public:
  LineBreaker(const MarkedText& text, const LetterScale& scale, float limit, std::vector<TextLine>& lines)
      : text_(text),
        scale_(scale),
        limit_(limit),
        lines_(lines) {}

  void Run() {
    const auto& letters = text_.letters;
    int count = int(letters.size());
    Start(0);
    for (int i = 0; i < count; ++i) {
      const Letter& letter = letters[size_t(i)];
      // Entries without a glyph take no width and leave `before_` alone, so a tag between two
      // letters neither adds nor hides a break.
      if (letter.code == 0) continue;
      if (letter.code == '\n') {
        Close(i + 1, width_, pen_);
        continue;
      }
      bool blank = IsBlank(letter.code);
      if (before_ && !blank && MayBreak(before_, letter.code)) {
        break_ = i;
        widthAtBreak_ = width_;
      }
      float advance = scale_.Advance(text_, letter);
      // Blanks may hang over the limit. Without `pen_ > 0`, a letter wider than the limit would
      // begin a new line forever.
      if (!blank && pen_ + advance > limit_ && pen_ > 0) {
        i = BreakBefore(i) - 1;
        continue;
      }
      pen_ += advance;
      if (!blank) width_ = pen_;
      before_ = letter.code;
      line_.size = std::max(line_.size, scale_.SizeOf(text_.styles[size_t(letter.style)]));
    }
    Close(count, width_, pen_);
  }

 private:
  void Start(int first) {
    line_ = {.first = first};
    pen_ = width_ = 0;
    break_ = -1;
    before_ = 0;
  }
  void Close(int end, float width, float fullWidth) {
    line_.end = end;
    line_.width = width;
    line_.fullWidth = fullWidth;
    if (line_.size == 0) line_.size = scale_.size;
    lines_.push_back(line_);
    Start(end);
  }

  // Breaks the line because the letter at `full` doesn't fit. Returns where the next line begins.
  int BreakBefore(int full) {
    // With letters of 10 pixels and a limit of 50, "ab cdef" breaks before "c", because "cdef"
    // needs 40. In "ab cdefgh" the word needs 60 and fits on no line, so this line is filled up to
    // "d".
    if (break_ >= 0 && (break_ == full || FitsOneLine(break_))) {
      int next = break_;
      Close(next, widthAtBreak_, widthAtBreak_);
      return next;
    }
    int next = full;
    float width = width_;
    // Closing signs must not start a line, so they take the letter before them along.
    while (IsClosing(text_.letters[size_t(next)].code)) {
      int previous = next - 1;
      while (previous > line_.first && text_.letters[size_t(previous)].code == 0) --previous;
      // For "abcd," with room for four letters, "d" moves down with the comma and its advance
      // leaves the width. On reaching the line's start or a blank, the split falls back to `full`.
      if (previous <= line_.first || IsBlank(text_.letters[size_t(previous)].code)) {
        next = full;
        width = width_;
        break;
      }
      width -= scale_.Advance(text_, text_.letters[size_t(previous)]);
      next = previous;
    }
    line_.splitsWord = true;
    Close(next, width, width);
    return next;
  }

  bool FitsOneLine(int word) const {
    float width = 0;
    char32_t before = 0;
    for (size_t i = size_t(word); i < text_.letters.size() && width <= limit_; ++i) {
      const Letter& letter = text_.letters[i];
      if (letter.code == 0) continue;
      if (IsBlank(letter.code) || letter.code == '\n' || (before && MayBreak(before, letter.code))) return true;
      width += scale_.Advance(text_, letter);
      before = letter.code;
    }
    return width <= limit_;
  }

  const MarkedText& text_;
  const LetterScale& scale_;
  float limit_;
  std::vector<TextLine>& lines_;
  TextLine line_;
  float pen_ = 0, width_ = 0, widthAtBreak_ = 0;
  int break_ = -1;       // the last place where the line may break; -1: none
  char32_t before_ = 0;  // the previous letter in this line
};
}  // namespace

void BreakLines(const MarkedText& text, const LetterScale& scale, float limit, std::vector<TextLine>& lines) {
  lines.clear();
  LineBreaker(text, scale, limit, lines).Run();
}
