#include "services/tasks/begin_task.h"

#include "core/panels.h"
#include "net/network_manager.h"
#include "tables/tasks.h"

bool BeginLoopTask(int id, int64_t npc) {
  Row<TaskMainCfg> task = FindTask(id);
  if (!task) return false;
  switch (TaskLineType(task->Line)) {
    case TaskLineType::TASK_LINE_GUILDLINE:
      NetworkManager::SendCustom(CLIENT_CUSTOMMSG_TASK_GUILD_BEGIN, {npc});
      return true;
    case TaskLineType::TASK_LINE_BOUNTYLINE:
      NetworkManager::SendCustom(CLIENT_CUSTOMMSG_TASK_BOUNTY_BEGIN, {npc});
      return true;
    case TaskLineType::TASK_LINE_SPY: NetworkManager::SendCustom(CLIENT_CUSTOMMSG_TASK_SPY_BEGIN, {npc}); return true;
    case TaskLineType::TASK_LINE_ESCORT: OpenPanel("EscortMainPanel", UILAYER::NORMAL, {id, npc}); return true;
    default: return false;
  }
}

void AcceptTask(int task, int64_t npc) {
  if (!BeginLoopTask(task, npc)) NetworkManager::SendCustom(CLIENT_CUSTOMMSG_TASK_CONFIRM_ACCEPT, {task, npc});
}
void SubmitTask(int task, int64_t npc, bool isDoubled) {
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_TASK_CONFIRM_SUBMIT, {task, npc, int(isDoubled)});
}
