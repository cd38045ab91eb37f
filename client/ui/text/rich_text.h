#pragma once
#include "ui/text/link_text.h"

// The text of record lists. Links are written <a href=name>text</a>; <u>text</u> is underlined.
// It can fit another rectangle, such as a bubble, around itself.
class RichText : public LinkText {
 public:
  FIELD(Ref<Rect>, relRect);
  FIELD(Vec2, maxSize);  // x: the largest width of relRect
  FIELD(Vec2, offset);   // what relRect is larger than the text
  void RefreshRelRect();

 protected:
  std::string Read(std::string_view source) override;
  void OnCreate() override;

 private:
  void Append(std::string_view value, const RHref& outer, bool acrossLines, std::string& shown, int& letter);
};
