/*
 * Reads what the server has told about the main player, from his records and properties. Lookups
 * go through FindRow, which compares the first column and gives the row, and the caller then reads
 * other columns of that row. Times are compared with the server's clock, not the device's.
 */
#include "net/player_records.h"

#include "net/net_object_manager.h"
#include "net/server_time_manager.h"

namespace GameItemUtil {
static constexpr int none = -1;
static int FindRow(std::string_view record, const auto& fits) {
  // Without a main player the loop doesn't run and the result is none. So whoever gets a row may
  // use MainPlayer() right after it without a check.
  Ref<NetObject> player = MainPlayer();
  for (int row = 0; player && row < player->GetRecordRowNum(record); ++row) if (fits(player->GetRecordValue(record, row, 0))) return row;
  return none;
}
static int FindRow(std::string_view record, int id) { return FindRow(record, [id](const Variant& value) { return value.GetInt() == id; }); }

bool TaskIsComplete(int task) { return FindRow("TaskCompleted", task) != none; }
bool TaskIsAccepted(int task) { return FindRow("TaskAccepted", task) != none; }
void TaskNull(bool isThere, int id) { if (!isThere) LogError(Format("任务{0} 找不到配置", {id})); }

int GetIntimacyByPlayerName(std::string_view name) {
  const int row = FindRow("friend_rec", [name](const Variant& value) { return value.GetString() == name; });
  return row == none ? -1 : MainPlayer()->GetRecordValue("friend_rec", row, 13).GetInt();
}

int GetRemainTimeByActID(int activity) {
  const int row = FindRow("NewActivityRec", activity);
  if (row == none) return 0;
  auto date = [row](int column) { return ServerTimeManager::ConvertDoubleToDateTime(MainPlayer()->GetRecordValue("NewActivityRec", row, column).GetDouble()); };
  const DateTime now = ServerTimeManager::GetCurrDateTime(), end = date(4);
  // Both bounds are exclusive, and parts of a second are dropped.
  return now > date(2) && now < end ? int((end - now).TotalSeconds()) : 0;
}

void get_rune_tower(int& tower, int& layer) {
  constexpr int layers = 8;
  // The last three digits count layers through all towers. 1017 gives 17, so tower 17 / 8 + 1 = 3
  // and layer 17 % 8 = 1. Without a player it is tower 1, layer 0.
  const int progress = MainPlayer() ? MainPlayer()->GetPropInt("RuneSchedule") % 1000 : 0;
  tower = progress / layers + 1, layer = progress % layers;
}

bool IsTrueVIP(int level) {
  Ref<NetObject> player = MainPlayer();
  if (!player || player->GetPropLong("VIPProbationTime") > ServerTimeManager::GetServerTime()) return false;
  // A level of 0 or less still asks for VIP level 1.
  return player->GetPropInt("VIPLevel") >= std::max(level, 1);
}
int GetMainSceneId() { return NetObjectManager::Scene()->ConfigID(); }
}  // namespace GameItemUtil
