#pragma once  // To have an instance say what is to be done in it, with a count: an exe_clone_text in its rule
#include <set>
#include <string>

class RuleCfg;

// What an instance says over itself while the player is in it: the title and the lines of an "exe_clone_text" of its
// rule. In braces stands what is filled in:
//
//   {exp}               the player's own column of the scene's "clone_prop_rec"
//   {%Level}            a property of the player
//   {&PlayerCount * 2}  one of the scene, which may be reckoned with
//   {3}                 the scene's "Temp3"
struct CloneText {
  std::string title, lines;
  std::set<std::string> playerProperties, sceneProperties;  // whose changes change it
};
CloneText ReadCloneText(const RuleCfg& node);
std::string OwnCount(int column, bool inWords);  // a column of the player's own row, which "{exp}" shows as well
