#pragma once  // To know whom a player is married to, on the server: PartnerOf; to let somebody of the village say yes: IsOfVillage
#include "sandbox/answers/answers.h"

namespace sandbox {

enum MarriageState { Single, Married, HasHour, OnRoad, AtFeast, HasFeasted };  // "marri_state"

Ref<Player> PartnerOf(Player& p);  // none: he is not married
Ref<Player> PartnerOrWord(Player& p);  // the same; he is told that he has none
constexpr const char* CannotPay = "system_91000011";  // a notice
void Marry(Player& one, Player& other, int grade);

// Whom the word "partner" has brought: a role that nobody plays. He is always there, and says yes to everything.
inline bool IsOfVillage(const Player& who) { return who.account.empty() && who.guid > 0; }
inline bool IsThere(const Player& who) { return who.client || IsOfVillage(who); }
Ref<Player> Villager(World& world, int sex, int level);
constexpr double UntilYes = 2;  // seconds that he thinks about it

void ShowGifts(Player& p);  // red points tell of those that wait in his box
void SendGifts(Player& p);  // they come by letter: he parts from whom he has them from

}  // namespace sandbox
