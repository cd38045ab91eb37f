#include "tables/tasks.h"

#include "net/net_object_manager.h"

REGISTER(TaskMainCfgLoader);
REGISTER(RingMainCfgLoader);

bool GameItemUtil::TaskIsComplete(int task) {
  Ref<NetObject> player = NetObjectManager::MainPlayer();
  const int count = player ? player->GetRecordRowNum("TaskCompleted") : 0;
  for (int row = 0; row < count; ++row) if (player->GetRecordValue("TaskCompleted", row, 0).GetInt() == task) return true;
  return false;
}
