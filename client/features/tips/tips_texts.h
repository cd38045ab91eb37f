#pragma once
#include "things/things.h"
#include "ui/items/tips_util.h"

// What tips say about a thing, line by line. An empty line takes no room.
struct TipsTexts {
  ItemLook look;
  std::string name, kind, level;
  std::string properties;
  std::string note;                // of a few things alone: what they cost, what they are worth
  std::vector<std::string> story;  // three at most
  std::vector<int> ways;           // links to where one gets it
};
TipsTexts TextsOf(const Tips& tips);
