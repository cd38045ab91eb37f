#pragma once
#include "base/variant.h"
#include "platform/text/layout.h"

// A text in the interface. See markup.h for the tags that it may contain. Its preferred size is up to date at once
// after a change, even before it is drawn.
class Text : public Graphic {
  void Take(std::string wanted);
  using Content = Property<std::string, &Text::Take>;

 public:
  FIELD(Content, text, this);
  FIELD(Measure<Ref<Font>>, font, this);  // none: the default font
  FIELD(Measure<float>, fontSize, this, 32.0f);
  FIELD(Measure<float>, lineSpacing, this, 1.4f);
  FIELD(Measure<bool>, rich, this, true);   // interpret markup
  FIELD(Measure<bool>, wraps, this, true);  // break lines at the width of the rectangle
  FIELD(Look<TextAlign>, align, this, TextAlign::UpperLeft);
  // If above 0, the text shrinks to fit its rectangle, but not below this size. If it still doesn't fit, it ends
  // with "…".
  FIELD(Look<float>, smallest, this, 0.0f);
  FIELD(Look<bool>, tight, this, false);  // see TextSettings::tight

  void SetText(const Variant& value);
  float PreferredWidth() { return PreferredSize().x; }   // on a single line, unless it contains line ends
  float PreferredHeight() { return PreferredSize().y; }  // at the current width of its rectangle
  Vec2 PreferredSize() override;

  const TextLayout& Arranged();  // the layout that is drawn now, in pixels
  virtual std::string_view Shown() { return text.Get(); }  // the text to lay out; letter numbers refer to it
  float PixelsPerUnit() const;

  void Build(GraphicMesh& mesh) override;
  std::string Caption() const override { return rich ? WithoutMarkup(text.Get()) : text.Get(); }

 protected:
  virtual std::string Accept(std::string wanted) { return wanted; }  // the text to store when `wanted` is set
  virtual void TextChanged() {}
  virtual TextSettings Settings() const;
  void OnLateUpdate() override;

 private:
  TextLayout layout_;
  Ref<Texture> letters_;  // the texture that its drawn letters use
};
