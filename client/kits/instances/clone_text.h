#pragma once  // To show the goals of an instance, with counts: ReadCloneText
// To know what the player has gained in it: GetCloneProp
#include <set>
#include <string>

#include "base/enum_names.h"

class RuleCfg;

// The text that an instance shows during the fight: the title and lines of an "exe_clone_text" in its rule.
// Placeholders are in braces:
//
//   {exp}               the player's column in the scene's CloneProps
//   {%Level}            a property of the player
//   {&PlayerCount * 2}  a property of the scene, which can be used in calculations
//   {3}                 the scene's "Temp3"
struct CloneText {
  std::string title, lines;
  std::set<std::string> playerProperties, sceneProperties;  // refresh the text when one of these changes
};
CloneText ReadCloneText(const RuleCfg& node);
std::string FillCloneText(const std::string& line, CloneText& text, bool onlyScene = false);

// What the player has gained and bought in this instance: the columns of CloneProps.
ENUM(CLONE_PROP_REC, CLONE_PROP_REC_RGUID, CLONE_PROP_REC_EXP, CLONE_PROP_REC_INSPIRE_GLOBAL,
    CLONE_PROP_REC_INSPIRE_EXP, CLONE_PROP_REC_INSPIRE_CAPITAL0, CLONE_PROP_REC_INSPIRE_CAPITAL1);
std::string GetCloneProp(CLONE_PROP_REC column, bool need_format);
inline std::string GainedExperience() { return GetCloneProp(CLONE_PROP_REC::CLONE_PROP_REC_EXP, true); }
std::string InTenThousands(int64_t count);  // for the tower of trials: "0.50" and the unit; plain digits below 100
int NanTianBonus();  // the bonus of a potion to experience, in percent
