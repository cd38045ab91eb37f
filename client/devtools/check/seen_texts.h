#pragma once
#include <functional>

#include "platform/text/text.h"

// A text on the screen as a player sees it: letter by letter, since half of it may lie under something.
struct SeenText {
  Ref<Text> text;
  std::vector<Box2> letters;  // those that are seen, in pixels of the screen; blanks are none
  int hidden = 0;             // how many more lie under something or outside a mask
  Ref<Node> cover;            // what lies on some of those; none: nothing does
  bool IsReadable() const { return letters.size() > size_t(hidden); }
  Box2 Around() const;
  Vec2 PlaceOf(std::string_view words) const;  // the middle of those that it says
};

// From back to front; a text that is too pale to be seen is none.
std::vector<SeenText> SeenTexts(const std::function<bool(const Text&)>& wanted);
