#pragma once  // To know what has been put into a thing, and whether a player would miss it: MarksOf, WouldBeMissed
#include <functional>
#include <string>
#include <vector>

#include "net/net_object.h"

// What tells a thing apart from a new one of its kind. Whatever sells, feeds, salvages, uses up, offers or describes
// things asks here. One with marks goes last, never by itself, and never unnamed.
struct Mark {
  std::string text;     // as the player reads it: "washed", "level 5"
  bool holds = false;   // to its owner: others can't have the piece, and it is neither salvaged nor given to allies
};
std::vector<Mark> MarksOf(const Ref<NetObject>& thing);
bool WouldBeMissed(const Ref<NetObject>& thing);
bool HasWorkIn(const Ref<NetObject>& thing);  // the same, but for being worn

// The same of what the smithy has made of a piece that is known by its properties alone.
std::vector<std::string> SmithyMarks(const std::function<double(const char* property)>& valueOf);
