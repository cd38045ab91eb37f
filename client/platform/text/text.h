#pragma once
#include "base/variant.h"
#include "platform/text/layout.h"

// A text in the interface; markup.h says what it may contain. It measures itself on demand, so its
// preferred size is right at once after a change, drawn or not.
class Text : public Graphic {
  void Take(std::string wanted);
  using Content = Property<std::string, &Text::Take>;

 public:
  FIELD(Content, text, this);
  FIELD(Measure<Ref<Font>>, font, this);  // none: the default one
  FIELD(Measure<float>, fontSize, this, 32.0f);
  FIELD(Measure<float>, lineSpacing, this, 1.4f);
  FIELD(Measure<bool>, rich, this, true);   // markup counts
  FIELD(Measure<bool>, wraps, this, true);  // to the width of the rectangle
  FIELD(Look<TextAlign>, align, this, TextAlign::UpperLeft);
  // above 0: shrinks into the rectangle, to this size at least, then ends with "…"
  FIELD(Look<float>, smallest, this, 0.0f);
  FIELD(Look<bool>, tight, this, false);     // see TextSettings

  void SetText(const Variant& value);
  float PreferredWidth() { return PreferredSize().x; }   // in one line, if it has no line ends
  float PreferredHeight() { return PreferredSize().y; }  // at the width that its rectangle has
  Vec2 PreferredSize() override;

  const TextLayout& Arranged();  // as it is drawn now, in pixels
  virtual std::string_view Shown() { return text.Get(); }  // what is laid out: its letters are numbered as here
  float PixelsPerUnit() const;

  void Build(GraphicMesh& mesh) override;
  std::string Caption() const override { return rich ? WithoutMarkup(text.Get()) : text.Get(); }

 protected:
  virtual std::string Accept(std::string wanted) { return wanted; }  // what becomes of a text that is set
  virtual void TextChanged() {}
  virtual TextSettings Settings() const;
  void OnLateUpdate() override;

 private:
  TextLayout layout_;
  Ref<Texture> letters_;  // the picture that the drawn ones are in
};
