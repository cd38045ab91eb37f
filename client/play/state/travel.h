#pragma once  // To send the player to another scene, with a question if coming back costs something: LeaveAreaThen
#include "tables/boss_info.h"

// Calls `go`. In the forbidden area, the player must first agree, because coming back has a price.
//
//   LeaveAreaThen({this, [scene] { NetworkManager::SendSwitchScene(scene); }});
void LeaveAreaThen(Callback<void()> go);
