#pragma once  // To make the player walk to a boss and fight it: WalkToBoss
#include "records/player_records.h"
#include "tables/boss_info.h"

// Returns true and starts the walk if the player is in the boss's scene. This also stops automatic fighting. Otherwise
// returns false. The caller must then send the player there, and the walk starts on arrival. If the player isn't let
// in, the next scene cancels the walk.
//
//   if (!WalkToBoss(*boss)) Send(JoinEvent{.event = boss->Rule()->ID});
//
// `here` is the player's current scene. Pass GetSceneId() if only the boss's own copy of the map counts.
bool WalkToBoss(const BossInfo& boss, int here = GameItemUtil::GetMainSceneId());
