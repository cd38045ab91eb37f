/*
 * Turns a text into placed letters and into the corners that draw them. Set works in stages: it
 * reads the markup and shapes the letters, breaks lines, shrinks or cuts them if asked to fit them
 * into the area, and then places the pens. The first stage is skipped while text, font and `rich`
 * stay the same. Quad, Boxes and LetterNear read the stored lines and pens, so Set has to come
 * first. Width and Height break the lines separately at full size, and Quad fetches glyphs from
 * the shared atlas.
 */
#include "platform/text/layout.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "platform/draw/mesh.h"
#include "platform/text/glyph_atlas.h"
#include "platform/text/readable.h"

static constexpr float unlimited = std::numeric_limits<float>::max();
static constexpr float largestDrawn = 256;  // pixels; larger letters are scaled up
static constexpr float spareRoom = 0.5f;  // tolerance, because a width measured in canvas units must still fit its text

// The middle of all letters, so that texts in different fonts line up.
static float Middle() { return Font::Default()->Middle(); }

// Shapes runs of letters with the same style together. Line ends, tabs and pictures have no glyph.
static void Shape(const Font& font, MarkedText& text) {
  auto hasGlyph = [&](const Letter& letter) {
    return letter.code != '\n' && letter.code != '\t' && !text.styles[size_t(letter.style)].picture;
  };
  auto& letters = text.letters;
  for (size_t first = 0; first < letters.size();) {
    size_t end = first;
    while (end < letters.size() && hasGlyph(letters[end])) ++end;
    // For "ab", a tab and "c", this shapes the letters 0 and 1, then steps over the tab, then
    // shapes letter 3.
    if (end > first) font.Shape({letters.data() + first, end - first});
    // A letter without a glyph leaves `end` at `first`, so the loop has to step on by one to come
    // to an end.
    first = std::max(end, first + 1);
  }
}

static bool IsDigit(char32_t code) { return code >= '0' && code <= '9'; }
static bool IsLatin(char32_t code) {
  // The last range holds the accented Latin letters, but also the signs × and ÷.
  return (code >= 'a' && code <= 'z') || (code >= 'A' && code <= 'Z') || (code >= 0xC0 && code < 0x250);
}

// Returns true if a value starts at `at`, right behind its name: "30" in "Attack:30", "(2)" in "Crane(2)", "+5" in
// "Blade+5" or "Lv.1" in "CraneLv.1".
static bool StartsValue(std::u32string_view text, size_t at) {
  // Needs `at` to be at least 1.
  const char32_t before = text[at - 1], here = text[at];
  const bool isWord = IsLatin(here) || IsDigit(here);
  if (before == ')') return isWord || here == '+';
  // A letter or ")" must stand before the colon, so a time such as "12:30" stays as it is. `at >
  // 1` guards the look two places back.
  if (before == ':')
    return at > 1 && (IsLatin(text[at - 2]) || text[at - 2] == ')') &&
        (isWord || here == '[' || here == '+' || here == '-');
  if (here == '(') return IsLatin(before) || IsDigit(before);
  // Needs a digit behind the plus sign, so "a+b" gets no space.
  if (here == '+') return IsLatin(before) && at + 1 < text.size() && IsDigit(text[at + 1]);
  return IsLatin(before) && text.substr(at).starts_with(U"Lv.");
}

// Many texts are a name and a value without a space. They are drawn with one: "Attack: 30".
static void SeparateValues(const Font& font, MarkedText& text) {
  std::u32string codes;
  std::vector<Letter*> seen;  // all but markup
  for (Letter& letter : text.letters)
    if (letter.code && !text.styles[size_t(letter.style)].picture) {
      // `codes` and `seen` grow together, so a place in one is the same place in the other.
      // Leaving out markup lets a value be found even if a tag stands between it and its name.
      codes += letter.code;
      seen.push_back(&letter);
    }
  Letter space{.code = ' '};
  for (size_t i = 1; i < seen.size(); ++i) {
    if (!StartsValue(codes, i)) continue;
    if (space.advance == 0) font.Shape({&space, 1});
    // Widens the letter in front instead of inserting one, so the numbers of the letters stay as
    // CharCount gives them.
    seen[i - 1]->advance += space.advance;
  }
}

void TextLayout::Set(std::string_view text, const TextSettings& settings) {
  // Compared before `settings_` is overwritten. A change of size or area alone keeps the shaped
  // letters and only arranges them again.
  bool sameLetters = read_ && source_ == text && settings.rich == settings_.rich && settings.font == settings_.font;
  if (sameLetters && settings == settings_) return;
  settings_ = settings;
  if (!sameLetters) {
    source_ = text;
    font_ = settings.font ? settings.font : Font::Default();
    ReadMarkup(text, settings.rich, text_);
    Shape(*font_, text_);
    // Has to follow Shape, since it adds to the advances found there. Plain text, such as that of
    // an input field, is shown without added spaces.
    if (settings.rich) SeparateValues(*font_, text_);
    read_ = true;
  }
  // Marks both measurements as outdated; -1 is no real width.
  width_ = height_.width = -1;
  Arrange(settings.size);
  if (settings.smallest > 0 && !Fits(false)) ShrinkIntoArea();
  // Comes last, because it uses the final `lines_`, `shrunk_` and `cut_`.
  PlaceLines();
}

LetterScale TextLayout::Scale() const {
  // At size 32, 2 pixels per unit and a factor of 0.75, letters are 48 pixels large and `unit` is
  // 1.5.
  float unit = settings_.pixelsPerUnit * shrunk_;
  return {font_.get(), settings_.size * unit, unit};
}

float TextLayout::Width() const {
  if (width_ >= 0) return width_;
  width_ = 0;
  for (const TextLine& line : LinesFor(unlimited)) width_ = std::max(width_, line.fullWidth);
  return width_;
}

float TextLayout::Height(float width) const {
  if (height_.width == width) return height_.height;
  height_ = {width, 0};
  // Without wrapping, `width` has no influence. Each line is rounded as in LineHeight, so the sum
  // agrees with the placed lines when nothing was shrunk.
  for (const TextLine& line : LinesFor(settings_.wraps ? width : unlimited))
    height_.height += std::round(line.size * settings_.lineSpacing);
  return height_.height;
}

const std::vector<TextLine>& TextLayout::LinesFor(float width) const {
  // Shared by all layouts, so the lines must be read before any layout measures again.
  static std::vector<TextLine> lines;
  float unit = settings_.pixelsPerUnit;
  // Uses the full size instead of Scale(), so that shrinking doesn't change the measured size.
  // `unlimited` stays the same number when the spare room is added.
  BreakLines(text_, {font_.get(), settings_.size * unit, unit}, width + spareRoom, lines);
  return lines;
}

float TextLayout::LineHeight(int line) const { return std::round(lines_[size_t(line)].size * settings_.lineSpacing); }

void TextLayout::Arrange(float size) {
  // The lower limit of 1 keeps a size of 0 from being divided by. Size 24 instead of 32 gives
  // 0.75.
  shrunk_ = size / std::max(1.0f, settings_.size);
  // Forgets an earlier cut, which would otherwise hide letters of the new lines.
  cut_ = -1;
  BreakLines(
      text_, Scale(), settings_.wraps ? settings_.area.width * settings_.pixelsPerUnit + spareRoom : unlimited, lines_);
}

bool TextLayout::Fits(bool splitWords) const {
  float width = settings_.area.width * settings_.pixelsPerUnit,
        height = settings_.area.height * settings_.pixelsPerUnit;
  float used = 0;
  for (const TextLine& line : lines_) {
    // A line that splits a word counts as too wide unless `splitWords` allows it, so the text
    // rather shrinks further than breaks inside a word.
    if (line.width > width + spareRoom || (line.splitsWord && !splitWords)) return false;
    // The last line needs no distance below it: three lines of 32 pixels with a spacing of 1.4
    // take 45 + 45 + 32 = 122 pixels.
    used += &line == &lines_.back() ? line.size : std::round(line.size * settings_.lineSpacing);
  }
  return used <= height + spareRoom;
}

void TextLayout::ShrinkIntoArea() {
  // `tooLarge` starts at the full size, which is known not to fit. `smallest` is untested at
  // first, and then the largest size found to fit.
  int smallest = int(std::min(settings_.smallest, settings_.size)), tooLarge = int(std::ceil(settings_.size));
  // Halves the range of whole sizes. From 16 to 32, if 25 is the largest that fits, it tries 24,
  // 28, 26 and 25, and stops with 25 and 26 as neighbours.
  for (int size = (smallest + tooLarge) / 2; tooLarge - smallest > 1; size = (smallest + tooLarge) / 2) {
    Arrange(float(size));
    (Fits(false) ? smallest : tooLarge) = size;
  }
  // Needed again, because the last size tried may have been one that was too large. If even this
  // one doesn't fit with split words, the text is cut.
  Arrange(float(smallest));
  if (!Fits(true)) Cut();
}

// Ends the text with "…" in the last line that fits.
void TextLayout::Cut() {
  ellipsis_ = {.code = U'…'};
  font_->Shape({&ellipsis_, 1});
  LetterScale scale = Scale();
  float limit = settings_.area.width * settings_.pixelsPerUnit, room = settings_.area.height * settings_.pixelsPerUnit;
  size_t last = 0;
  // Goes on while the line isn't too wide and the next one has room. With 100 pixels and lines of
  // 32 at a spacing of 1.4, 55 are left after the first line and 10 after the second, so two lines
  // stay.
  for (; last + 1 < lines_.size() && lines_[last].width <= limit + spareRoom; ++last) {
    room -= std::round(lines_[last].size * settings_.lineSpacing);
    if (room + spareRoom < lines_[last + 1].size) break;
  }
  lines_.resize(last + 1);

  TextLine& line = lines_.back();
  float end = scale.Advance(text_, ellipsis_), pen = 0;
  cut_ = line.first;
  line.width = 0;
  // Runs beyond the old end of the line, so that letters of dropped lines can fill the room up to
  // "…".
  for (int i = line.first; i < LetterCount(); ++i) {
    const Letter& letter = text_.letters[size_t(i)];
    if (letter.code == 0) continue;
    pen += scale.Advance(text_, letter);
    if (letter.code == '\n' || pen + end > limit + spareRoom) break;
    // Only letters that aren't blank move the cut, so no blank is left in front of "…".
    if (!IsBlank(letter.code)) {
      cut_ = i + 1;
      line.width = pen;
    }
  }
  // "…" takes the pen and the style of an existing letter, so the cut can't lie behind the last
  // one.
  cut_ = std::min(cut_, LetterCount() - 1);
  line.width = line.fullWidth = line.width + end;
  // The last line takes in all remaining letters, so that PlaceLines gives them pens too.
  line.end = LetterCount();
}

void TextLayout::PlaceLines() {
  LetterScale scale = Scale();
  float unit = settings_.pixelsPerUnit;
  // MiddleRight is 5: 5 % 3 = 2 is right, and 5 / 3 = 1 is the middle.
  int across = int(settings_.align) % 3, down = int(settings_.align) / 3;

  float height = 0;
  for (int i = 0; i < int(lines_.size()); ++i) height += LineHeight(i);
  float spare = settings_.area.height * unit - height;
  // The spare height goes below the text, half above it, or all above it. It is negative if the
  // text is too high, which then sticks out at the other side, or at both.
  float top = std::round(settings_.area.Top() * unit - spare * float(down) / 2);
  // A line of 45 pixels with letters of 32 has 13 to spare, so the text moves by half of that,
  // rounded to 7, towards the edge.
  if (settings_.tight && down == 0) top += std::round((LineHeight(0) - lines_.front().size) / 2);
  if (settings_.tight && down == 2) top -= std::round((LineHeight(int(lines_.size()) - 1) - lines_.back().size) / 2);

  pens_.resize(text_.letters.size() + 1);
  tops_.clear();
  for (int number = 0; number < int(lines_.size()); ++number) {
    const TextLine& line = lines_[size_t(number)];
    tops_.push_back(top);
    // Puts the middle of the letters on the middle of the line, whatever the font.
    Pen pen{.baseline = std::round(top - LineHeight(number) / 2 - Middle() * line.size), .line = number};
    pen.x = std::round(settings_.area.x * unit + (settings_.area.width * unit - line.width) * float(across) / 2);
    for (int i = line.first; i < line.end; ++i) {
      pens_[size_t(i)] = pen;
      const Letter& letter = text_.letters[size_t(i)];
      // Line ends and markup have a pen but don't move it. Letters behind the cut all stay at the
      // end of "…".
      if (cut_ < 0 || i < cut_) pen.x += letter.code && letter.code != '\n' ? scale.Advance(text_, letter) : 0;
      else if (i == cut_) pen.x += scale.Advance(text_, ellipsis_);
    }
    pens_[size_t(line.end)] = pen;  // replaced by the next line, if there is one
    top -= LineHeight(number);
  }
}

std::vector<Box2> TextLayout::Boxes(int first, int end) const {
  std::vector<Box2> boxes;
  for (int number = 0; number < int(lines_.size()); ++number) {
    const TextLine& line = lines_[size_t(number)];
    int from = std::max(first, line.first), to = std::min(end, line.end);
    if (from >= to) continue;
    float lineEnd = pens_[size_t(line.first)].x + line.fullWidth;
    // The pen at `line.end` belongs to the next line, so a range that reaches the end of its line
    // takes the line's own width.
    float left = std::min(pens_[size_t(from)].x, lineEnd),
          right = to < line.end ? std::min(pens_[size_t(to)].x, lineEnd) : lineEnd;
    if (right > left)
      boxes.push_back({left, tops_[size_t(number)] - LineHeight(number), right - left, LineHeight(number)});
  }
  return boxes;
}

int TextLayout::LetterNear(Vec2 point) const {
  // The tops fall from line to line, so a point above the text finds the first line and one below
  // it the last.
  size_t number = 0;
  while (number + 1 < lines_.size() && point.y < tops_[number + 1]) ++number;
  const TextLine& line = lines_[number];
  bool lastLine = number + 1 == lines_.size();
  int best = line.first;
  float nearest = unlimited;
  // Only the last line offers the place behind its letters; in other lines that number is the
  // start of the next one. Markup is skipped, so it can't be the nearest place.
  for (int i = line.first; i < line.end + int(lastLine); ++i) {
    if (i < LetterCount() && text_.letters[size_t(i)].code == 0) continue;
    float distance = std::abs(pens_[size_t(i)].x - point.x);
    if (distance < nearest) {
      best = i;
      nearest = distance;
    }
  }
  return best;
}

bool TextLayout::IsPicture(int letter) const {
  const Letter& at = text_.letters[size_t(letter)];
  return at.code && text_.styles[size_t(at.style)].picture && (cut_ < 0 || letter < cut_);
}

bool TextLayout::IsSeen(int letter) const {
  // From the cut on, only the letter at the cut is drawn, as "…".
  if (cut_ >= 0 && letter >= cut_) return letter == cut_;
  const Letter& at = text_.letters[size_t(letter)];
  return (at.glyph != Letter::none && !IsBlank(at.code)) || IsPicture(letter);
}

std::array<TextLayout::Corner, 4> TextLayout::Quad(int number) const {
  const Pen& pen = At(number);
  const Letter& letter = number == cut_ ? ellipsis_ : text_.letters[size_t(number)];
  // Comes from the replaced letter, so "…" gets its size and color.
  const LetterStyle& style = text_.styles[size_t(text_.letters[size_t(number)].style)];
  uint32_t color = PackColor(!style.colored ? settings_.color : IsLight(settings_.color) ? style.light : style.color);
  if (!IsSeen(number)) {
    Corner point{{pen.x, pen.baseline}, {0, 0}, color};
    // Four equal corners draw nothing, but keep four corners for each letter, so letter i starts
    // at corner 4 * i.
    return {point, point, point, point};
  }
  float size = Scale().SizeOf(style);
  if (IsPicture(number)) {
    float width = std::round(size * style.cell.width), height = std::round(size * style.cell.height);
    float x = pen.x, y = std::round(pen.baseline + Middle() * Scale().size - height / 2);
    const Box2& uv = style.cell;
    return {{{{x, y}, {uv.x, uv.y}, color}, {{x + width, y}, {uv.Right(), uv.y}, color},
        {{x + width, y + height}, {uv.Right(), uv.Top()}, color}, {{x, y + height}, {uv.x, uv.Top()}, color}}};
  }
  GlyphAtlas& atlas = GlyphAtlas::Shared();
  // A letter of 400 pixels is drawn at 256 and stretched by 1.5625.
  float drawn = std::clamp(size, 1.0f, largestDrawn), stretch = size / drawn;
  const Font& font = letter.isLent ? *Font::Default() : *font_;
  // The atlas takes the size in 64ths of a pixel. This call may start a new texture, so Picture()
  // is read only after it, and `cell` must not be used after another Get.
  const GlyphAtlas::Cell& cell = atlas.Get(font, letter.glyph, {int(drawn * 64), style.bold, style.italic});
  // `part` serves both directions, so the texture has to be square.
  float part = 1.0f / float(atlas.Picture()->width), unit = size / font_->UnitsPerEm();
  float x = pen.x + float(cell.left) * stretch + std::round(float(letter.x) * unit);
  float y = pen.baseline + float(cell.bottom) * stretch + std::round(float(letter.y) * unit);
  float right = x + float(cell.width) * stretch, top = y + float(cell.height) * stretch;
  float u = float(cell.x) * part, u2 = u + float(cell.width) * part;
  float v = float(cell.y) * part, v2 = v + float(cell.height) * part;
  return {{{{x, top}, {u, v2}, color}, {{right, top}, {u2, v2}, color}, {{right, y}, {u2, v}, color},
      {{x, y}, {u, v}, color}}};
}

std::vector<TextLayout::Corner> TextLayout::Vertices() const {
  std::vector<Corner> vertices;
  vertices.reserve(pens_.size() * 4);
  Ref<Texture> picture;
  // Repeats with the new texture if the old one became full.
  for (int tries = 0; tries < 3 && picture != GlyphAtlas::Shared().Picture(); ++tries) {
    picture = GlyphAtlas::Shared().Picture();
    vertices.clear();
    for (int i = 0; i < LetterCount(); ++i)
      for (const Corner& corner : Quad(i)) vertices.push_back(corner);
  }
  const Pen& end = pens_.back();
  // The extra corners have no size and mark the end of the text.
  vertices.insert(vertices.end(), 4, {{end.x, end.baseline}, {0, 0}, 0});
  return vertices;
}
