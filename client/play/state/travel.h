#pragma once  // To send the player elsewhere, asking first where he may not stay again for free: LeaveAreaThen
#include "tables/boss_info.h"

// Whoever leaves the forbidden land pays to come back: he is asked first. From anywhere else he goes at once.
//
//   LeaveAreaThen({this, [scene] { NetworkManager::SendSwitchScene(scene); }});
void LeaveAreaThen(Callback<void()> go);
