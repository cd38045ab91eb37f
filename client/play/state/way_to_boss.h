#pragma once  // To have the player walk to a boss and fight it: WalkToBoss
#include "records/player_records.h"
#include "tables/boss_info.h"

// At once when he is in its scene. Otherwise the caller sends him there, and the walk begins as soon as he arrives; if
// he isn't let in, it is forgotten with the next scene. Whoever fights by himself stops when the walk begins.
//
//   if (!WalkToBoss(*boss)) Send(JoinEvent{.event = boss->Rule()->ID});
//
// `here` is the scene where he is: with GetSceneId() only the boss's own line of it counts.
bool WalkToBoss(const BossInfo& boss, int here = GameItemUtil::GetMainSceneId());
