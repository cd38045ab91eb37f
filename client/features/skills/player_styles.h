#pragma once  // To know what the player has of fighting styles and their skills: PlayerStyles
#include "records/skills.h"
#include "tables/style_growth.h"

// What the player has of fighting styles and their skills, as his records say.
namespace PlayerStyles {
std::vector<int> Active();           // the styles that he has
std::array<int, 3> InSlots();        // those that he changes between while he fights; 0 for an empty place
bool Has(int style);
StyleSkills Find(int skill);         // level 0: he has not got it
int MostLevel(const TricksPropCfg& skill);  // that his profession allows now
bool CanPay(const StyleSkills& skill);      // for its next level; false at the last one

// The tips about a skill of a style, or about a heart method.
void OpenTips(int style, int skill);
void OpenHeartTips(int method, bool isActive);
}  // namespace PlayerStyles
