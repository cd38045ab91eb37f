#pragma once  // To find what the game says under a key, and where that stands: AllTexts(bundle)
#include <map>

#include "packer/maker.h"

struct KeyedText {
  std::string text, file;
  int line;
};
using KeyedTexts = std::map<std::string, KeyedText, std::less<>>;
KeyedTexts AllTexts(NewBundle& bundle);  // of content/texts
