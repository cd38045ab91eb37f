#pragma once  // To have an instance say what is to be done in it, with a count: ReadCloneText; what the player has gained there: GetCloneProp
#include <set>
#include <string>

#include "base/enum_names.h"

class RuleCfg;

// What an instance says over itself while the player is in it: the title and the lines of an "exe_clone_text" of its
// rule. In braces stands what is filled in:
//
//   {exp}               the player's own column of the scene's CloneProps
//   {%Level}            a property of the player
//   {&PlayerCount * 2}  one of the scene, which may be reckoned with
//   {3}                 the scene's "Temp3"
struct CloneText {
  std::string title, lines;
  std::set<std::string> playerProperties, sceneProperties;  // whose changes change it
};
CloneText ReadCloneText(const RuleCfg& node);
std::string FillCloneText(const std::string& line, CloneText& text, bool onlyScene = false);

// What the player himself has gained and bought here: the columns of CloneProps.
ENUM(CLONE_PROP_REC, CLONE_PROP_REC_RGUID, CLONE_PROP_REC_EXP, CLONE_PROP_REC_INSPIRE_GLOBAL,
    CLONE_PROP_REC_INSPIRE_EXP, CLONE_PROP_REC_INSPIRE_CAPITAL0, CLONE_PROP_REC_INSPIRE_CAPITAL1);
std::string GetCloneProp(CLONE_PROP_REC column, bool need_format);
inline std::string GainedExperience() { return GetCloneProp(CLONE_PROP_REC::CLONE_PROP_REC_EXP, true); }
std::string InTenThousands(int64_t count);  // of the tower of trials: "0.50" and the unit; below 100 digits
int NanTianBonus();  // percent of experience that a potion adds
