#pragma once  // To find the text for a key, and where it is written: AllTexts(bundle)
#include <map>

#include "packer/maker.h"

struct KeyedText {
  std::string text, file;
  int line;
};
using KeyedTexts = std::map<std::string, KeyedText, std::less<>>;
KeyedTexts AllTexts(NewBundle& bundle);  // reads content/texts
