#pragma once  // To know a player's partner on the server: PartnerOf
// To let a villager accept everything: IsOfVillage
#include "sandbox/answers/answers.h"

namespace sandbox {

enum MarriageState { Single, Married, HasHour, OnRoad, AtFeast, HasFeasted };  // values of "marri_state"

Ref<Player> PartnerOf(Player& p);  // none if the player isn't married
Ref<Player> PartnerOrWord(Player& p);  // the same; tells the player if there is none
constexpr const char* CannotPay = "system_91000011";  // a notice
void Marry(Player& one, Player& other, int grade);

// Villagers are roles that the server command "partner" adds. Nobody plays them, but they count as online and agree to
// everything.
inline bool IsOfVillage(const Player& who) { return who.account.empty() && who.guid > 0; }
inline bool IsThere(const Player& who) { return who.client || IsOfVillage(who); }
Ref<Player> Villager(World& world, int sex, int level);
constexpr double UntilYes = 2;  // seconds until a villager answers

// Gives both the child that has grown further, after one of them was divorced without having agreed.
void ShareChild(Player& one, Player& other);
void ShowGifts(Player& p);  // red points for gifts that wait in the player's love box
void SendGifts(Player& p);  // sends these gifts by letter before a divorce

}  // namespace sandbox
