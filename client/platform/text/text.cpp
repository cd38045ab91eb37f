/*
 * Connects a text in the interface with its layout and its mesh. New content passes through Take,
 * Settings gathers the other fields, and both go to the layout before it is measured or drawn. The
 * layout works in pixels, so its results are divided by the pixels per unit.
 */
#include "platform/text/text.h"

#include "platform/text/glyph_atlas.h"
#include "platform/widgets/canvas.h"

REGISTER(Text);

void Text::Take(std::string wanted) {
  wanted = Accept(std::move(wanted));
  // Compares what Accept returned, so input that leaves the stored text as it was causes no new
  // layout and no TextChanged.
  if (wanted == text.Get()) return;
  text.SetSilently(std::move(wanted));
  MarkLayout();
  TextChanged();
}

void Text::SetText(const Variant& value) { text = value.ToString(); }

float Text::PixelsPerUnit() const {
  Ref<Canvas> canvas = Canvas::Of(*node);
  return canvas ? canvas->PixelsPerUnit() : 1;
}

TextSettings Text::Settings() const {
  return {.font = font,
      .size = fontSize,
      .area = node->GetRect() ? node->GetRect()->Area() : Box2(),
      .align = align,
      .color = color,
      .rich = rich,
      .wraps = wraps,
      .lineSpacing = lineSpacing,
      .smallest = smallest,
      .tight = tight,
      .pixelsPerUnit = PixelsPerUnit()};
}

const TextLayout& Text::Arranged() {
  layout_.Set(Shown(), Settings());
  return layout_;
}

Vec2 Text::PreferredSize() {
  TextSettings settings = Settings();
  layout_.Set(Shown(), settings);
  float unit = settings.pixelsPerUnit;
  // With 2 pixels per unit, a width of 150 is measured as 300 pixels, and a height of 80 pixels
  // returns as 40.
  return Vec2(layout_.Width(), layout_.Height(settings.area.width * unit)) / unit;
}

void Text::Build(GraphicMesh& mesh) {
  const TextLayout& layout = Arranged();
  std::vector<TextLayout::Corner> corners = layout.Vertices();
  letters_ = GlyphAtlas::Shared().Picture();
  mesh.wholePixels = true;
  mesh.Use(letters_);
  for (int i = 0; i < layout.LetterCount(); ++i) {
    if (!layout.IsSeen(i) || layout.IsPicture(i)) continue;
    std::array<TextLayout::Corner, 4> quad;
    // Letter i has its corners from i * 4 on, so the skipped letters must still be counted.
    std::copy_n(corners.begin() + i * 4, 4, quad.begin());
    for (TextLayout::Corner& corner : quad) corner.at /= mesh.pixelsPerUnit;
    mesh.AddQuad(quad);
  }
}

// Rebuilds the text when a new letter texture has begun, so that the old one can be freed.
void Text::OnLateUpdate() {
  if (letters_ && letters_ != GlyphAtlas::Shared().Picture()) {
    letters_ = nullptr;
    MarkChanged();
  }
}
