#pragma once
#include <functional>

#include "platform/text/text.h"

// A text as a player sees it, letter by letter, because part of it may be covered.
struct SeenText {
  Ref<Text> text;
  std::vector<Box2> letters;  // the visible letters, in pixels of the screen; without spaces
  int hidden = 0;             // how many letters are covered or outside a mask
  Ref<Node> cover;            // a node that covers some letters, or none
  bool IsReadable() const { return letters.size() > size_t(hidden); }
  Box2 Around() const;
  Vec2 PlaceOf(std::string_view words) const;  // returns the middle of `words` in the text
};

// Returns the texts from back to front. Leaves out those that are too transparent to read.
std::vector<SeenText> SeenTexts(const std::function<bool(const Text&)>& wanted);
