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
  Ref<Font> font;            // none: the default font
  float size = 32;           // in canvas units, like the following values
  Box2 area;                 // the rectangle for the text
  TextAlign align = TextAlign::UpperLeft;
  Color color;
  bool rich = true;          // interpret markup
  bool wraps = true;         // break lines at the width of the area; line ends always break
  float lineSpacing = 1.4f;  // the distance of lines, as a multiple of the font size
  // If above 0, the text shrinks to fit the area, but not below this size. Text that still doesn't fit ends with
  // "…".
  float smallest = 0;
  bool tight = false;        // align letters instead of lines to the upper or lower edge
  float pixelsPerUnit = 1;   // used to draw letters at their final size on the screen
  friend bool operator==(const TextSettings&, const TextSettings&) = default;
};

// Places the letters of a text. All results are in pixels: divide by `pixelsPerUnit` for canvas units. Letters are
// counted as CharCount does, and start at whole pixels from the area's origin.
class TextLayout {
 public:
  void Set(std::string_view text, const TextSettings& settings);  // does nothing if text and settings are the same

  // The size that the text needs at its full font size: on unbroken lines, and when broken to `width`.
  float Width() const;
  float Height(float width) const;

  int LetterCount() const { return int(text_.letters.size()); }
  const std::vector<TextLine>& Lines() const { return lines_; }
  float Shrunk() const { return shrunk_; }  // the factor by which letters were shrunk; 1: full size
  bool IsCut() const { return cut_ >= 0; }  // true if it ends with "…"

  // The place of a letter. The number after the last letter gives the end of the text.
  struct Pen {
    float x = 0, baseline = 0;
    int line = 0;
  };
  const Pen& At(int letter) const { return pens_[size_t(letter)]; }
  float LineTop(int line) const { return tops_[size_t(line)]; }
  float LineHeight(int line) const;
  std::vector<Box2> Boxes(int first, int end) const;  // boxes around these letters, one for each line
  int LetterNear(Vec2 point) const;  // the letter in front of which a tap at `point` puts the caret

  // The corners of a letter. Glyphs start at the upper left and go clockwise. Pictures start at the lower left and
  // go anticlockwise. Invisible letters are a point on their line.
  using Corner = GraphicMesh::Corner;
  std::array<Corner, 4> Quad(int letter) const;
  bool IsSeen(int letter) const;
  bool IsPicture(int letter) const;
  std::vector<Corner> Vertices() const;  // four for each letter in order, then four more

 private:
  LetterScale Scale() const;
  const std::vector<TextLine>& LinesFor(float width) const;  // valid until the next call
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
  int cut_ = -1;  // the first letter that doesn't fit and is replaced by "…"; -1: none
  Letter ellipsis_;

  struct Measured {
    float width, height;
  };
  mutable float width_ = -1;        // below 0: not measured yet
  mutable Measured height_{-1, 0};  // for the last requested width
};
