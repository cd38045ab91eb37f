#pragma once  // To send the player elsewhere at his tap, asking first what leaving and the door there take: LeaveThen, GoToLairOf
#include "tables/boss_info.h"

// Whoever leaves a trial loses what he has begun there, whoever leaves one of the bosses' lands pays to come back: he
// is asked first. From anywhere else he goes at once.
//
//   LeaveThen({this, [scene] { NetworkManager::SendSwitchScene(scene); }});
void LeaveThen(Callback<void()> go);
void LeaveForAWhile(Callback<void()> go);  // out of the game, or to another role: his place is kept until he is back

// Into an event by a link, which names no price: he is asked when its door takes something.
void EnterByLink(int event);
std::string PriceAtDoor(const RuleCfg& event);  // "1 Pass", or "0/1 Pass" for who has none; "": nothing

// To a boss, wherever it is. What its door takes is asked there, whoever has called him.
void GoToLairOf(const Ref<BossInfo>& boss);
int OpensAtLevel(const BossInfo& boss);  // its door, to the player; 0 once it does, and where he is with it already
