#pragma once  // To know whether the player has done a task, who his friends are, his VIP level and where he is: GameItemUtil::TaskIsComplete, GetSceneId
#include <string_view>

// Short answers from what the server has told about the main player. Without a player: false, and 0.
namespace GameItemUtil {
bool TaskIsComplete(int task);
bool TaskIsAccepted(int task);
int GetIntimacyByPlayerName(std::string_view name);  // with a friend; -1: he is none
int GetRemainTimeByActID(int activity);  // lasting: seconds left of one that runs, else 0
bool IsTrueVIP(int level);  // he has at least that level, and not only for a trial
int GetMainSceneId();  // how the scene looks, which several have in common
int GetSceneId();  // which one it is

void TaskNull(bool isThere, int task);  // logs a task that the tables do not have
}  // namespace GameItemUtil
