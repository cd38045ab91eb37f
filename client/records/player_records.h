#pragma once  // To know whether the player has done a quest: GameItemUtil::TaskIsComplete
// To know the player's VIP level, friends and scene: GameItemUtil::IsTrueVIP, GameItemUtil::GetSceneId
#include <string_view>

// Read the records of the main player. Without a player they return false or 0.
namespace GameItemUtil {
bool TaskIsComplete(int task);
bool TaskIsAccepted(int task);
int GetIntimacyByPlayerName(std::string_view name);  // of a friend; -1 if the player isn't one
int GetRemainTimeByActID(int activity);  // returns the seconds left if the activity runs, otherwise 0
bool IsTrueVIP(int level);  // true if the VIP level is at least `level`, without counting a trial
int GetMainSceneId();  // the scene whose looks this one uses; several scenes can share them
int GetSceneId();  // the ID of the scene itself

void TaskNull(bool isThere, int task);  // logs a quest that the tables lack
}  // namespace GameItemUtil
