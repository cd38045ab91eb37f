#pragma once
#include "ui/text/link_text.h"

// A text with links, written <a href=name>text</a>, and underlined parts, <u>text</u>. It can also fit another
// rectangle around itself, such as a speech bubble.
class RichText : public LinkText {
 public:
  FIELD(Ref<Rect>, relRect);
  FIELD(Vec2, maxSize);  // x: the maximum width of relRect
  FIELD(Vec2, offset);   // how much larger relRect is than the text
  void RefreshRelRect();

 protected:
  std::string Read(std::string_view source) override;
  void OnCreate() override;

 private:
  void Append(std::string_view value, const RHref& outer, bool acrossLines, std::string& shown, int& letter);
};
