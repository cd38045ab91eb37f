#pragma once
#include <array>
#include <string_view>
#include <vector>

#include "base/enum_names.h"
#include "platform/text/lines.h"
#include "platform/widgets/graphic.h"

ENUM(TextAlign, UpperLeft = 0, UpperCenter = 1, UpperRight = 2, MiddleLeft = 3, MiddleCenter = 4, MiddleRight = 5,
    LowerLeft = 6, LowerCenter = 7, LowerRight = 8);

struct TextSettings {
  Ref<Font> font;              // none: the default one
  float size = 32;             // canvas units, as the next ones
  Box2 area;                   // the rectangle to fill
  TextAlign align = TextAlign::UpperLeft;
  Color color;
  bool rich = true;            // markup counts
  bool wraps = true;           // to the width of the area; lines end at line ends in any case
  float lineSpacing = 1.4f;    // from line to line, in sizes
  // above 0: shrinks into the area, to this size at least; what then still has no room is "…"
  float smallest = 0;
  bool tight = false;          // letters, not their lines, stand at the upper and lower edge
  float pixelsPerUnit = 1;     // letters are drawn at the size at which they appear on the screen
  friend bool operator==(const TextSettings&, const TextSettings&) = default;
};

// A text, arranged. All it answers is in pixels: divide by pixelsPerUnit for canvas units. Letters
// are counted as CharCount does and stand at whole pixels from the origin of the area.
class TextLayout {
 public:
  void Set(std::string_view text, const TextSettings& settings);  // what stays the same costs nothing

  // The room it wants, in the size that was asked for: unbroken, and when broken to a width.
  float Width() const;
  float Height(float width) const;

  int LetterCount() const { return int(text_.letters.size()); }
  const std::vector<TextLine>& Lines() const { return lines_; }
  float Shrunk() const { return shrunk_; }  // 1 when the letters have the size that was asked for
  bool IsCut() const { return cut_ >= 0; }  // it ends with "…"

  // Where letters stand: the letter after the last one is the end of the text.
  struct Pen {
    float x = 0, baseline = 0;
    int line = 0;
  };
  const Pen& At(int letter) const { return pens_[size_t(letter)]; }
  float LineTop(int line) const { return tops_[size_t(line)]; }
  float LineHeight(int line) const;
  std::vector<Box2> Boxes(int first, int end) const;  // around these letters, one for each of their lines
  int LetterNear(Vec2 point) const;  // before which a caret stands when somebody taps there

  // The corners of one letter: of a glyph upper left, upper right, lower right, lower left; of a picture
  // lower left, lower right, upper right, upper left. What shows nothing is a point on its line.
  using Corner = GraphicMesh::Corner;
  std::array<Corner, 4> Quad(int letter) const;
  bool IsSeen(int letter) const;
  bool IsPicture(int letter) const;
  std::vector<Corner> Vertices() const;  // four for each letter in order, then four more

 private:
  LetterScale Scale() const;
  const std::vector<TextLine>& LinesFor(float width) const;  // until the next call
  void Arrange(float size);
  void ShrinkIntoArea();
  bool Fits(bool splitWords) const;
  void Cut();
  void PlaceLines();

  std::string source_;
  TextSettings settings_;
  Ref<Font> font_;
  bool read_ = false;
  MarkedText text_;
  std::vector<TextLine> lines_;
  std::vector<float> tops_;
  std::vector<Pen> pens_;
  float shrunk_ = 1;
  int cut_ = -1;     // the first letter that has no room; "…" stands in its place
  Letter ellipsis_;

  struct Measured {
    float width, height;
  };
  mutable float width_ = -1;                  // measured; below 0: not yet
  mutable Measured height_{-1, 0};            // for the width it was last asked for
};
