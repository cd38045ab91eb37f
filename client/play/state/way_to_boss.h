#pragma once  // To make the player walk to a boss and fight it: WalkToBoss
// To take the player to a boss that was offered, after naming the price: GoToBoss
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

// The gold that a VIP boss's floor costs the player now. 0: it is free, or the player has paid already.
int PriceOfFloor(const BossInfo& boss);
// Asks whether the player pays that price, and calls `go` if the player agrees and has the gold.
void AskForFloor(const BossInfo& boss, Callback<void()> go);

namespace GameItemUtil {
void BossStartClick(Callback<void()> action);  // `action` leads out of an instance, so the player is asked first
}

// Walks to the boss, or enters its scene. If a VIP floor costs gold, the player is asked first, as on the boss's page.
void GoToBoss(int rule);
