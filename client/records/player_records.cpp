/*
 * Answers questions about the main player from rows looked up by key in that player's records, or
 * from properties of the player or scene. Nothing is kept between calls, so each answer reflects
 * the records at that moment.
 */
#include "records/player_records.h"

#include "net/net_object_manager.h"
#include "net/server_time_manager.h"
#include "records/activities.h"
#include "records/friends.h"
#include "records/tasks.h"

namespace GameItemUtil {
bool TaskIsComplete(int task) { return CompletedTasks::Has(MainPlayer(), task); }
bool TaskIsAccepted(int task) { return AcceptedTasks::Has(MainPlayer(), task); }
void TaskNull(bool isThere, int id) {
  if (!isThere) LogError(Format("任务{0} 找不到配置", {id}));
}

int GetIntimacyByPlayerName(std::string_view name) {
  const auto who = Friends::Find(MainPlayer(), name);
  return who ? who->intimacy : -1;
}

int GetRemainTimeByActID(int activity) {
  const auto row = ActivityTimes::Find(MainPlayer(), activity);
  if (!row) return 0;
  const DateTime now = ServerTimeManager::GetCurrDateTime(),
                 begin = ServerTimeManager::ConvertDoubleToDateTime(row->start),
                 end = ServerTimeManager::ConvertDoubleToDateTime(row->pickUpUntil);
  // Both bounds are exclusive, and the cast drops fractions: with half a second left, the result
  // is already 0.
  return now > begin && now < end ? int((end - now).TotalSeconds()) : 0;
}

bool IsTrueVIP(int level) {
  Ref<NetObject> player = MainPlayer();
  // A trial that still runs makes the answer false for every level, whatever VIPLevel says.
  if (!player || player->Get(prop::VIPProbationTime) > ServerTimeManager::GetServerTime()) return false;
  // Levels below 1 count as 1, so IsTrueVIP(0) is false at VIPLevel 0.
  return player->Get(prop::VIPLevel) >= std::max(level, 1);
}
int GetMainSceneId() { return NetObjectManager::Scene()->ConfigID(); }
int GetSceneId() { return NetObjectManager::Scene()->Get(prop::SceneID, GetMainSceneId()); }
}  // namespace GameItemUtil
