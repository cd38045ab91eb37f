#pragma once  // To know the player's fighting styles and their skills: PlayerStyles
#include "records/skills.h"
#include "tables/style_growth.h"

// The player's fighting styles and their skills, from the player's records.
namespace PlayerStyles {
std::vector<int> Active();           // the styles that the player has
std::array<int, 3> InSlots();        // the styles for changing in a fight; 0: an empty slot
bool Has(int style);
StyleSkills Find(int skill);         // level 0: the player hasn't learned it
int MostLevel(const TricksPropCfg& skill);  // the highest level that the player's profession allows now
bool CanPay(const StyleSkills& skill);  // whether the player can pay for the next level; false at the highest one

// These open the tips of a style's skill, and of a passive.
void OpenTips(int style, int skill);
void OpenHeartTips(int method, bool isActive);
}  // namespace PlayerStyles
