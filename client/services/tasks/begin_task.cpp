/*
 * Chooses the request that begins a quest by the line in its table row. BeginLoopTask handles four
 * lines with ways of their own; AcceptTask sends the general request for whatever it turns down,
 * including IDs that aren't in the table.
 */
#include "services/tasks/begin_task.h"

#include "core/panels.h"
#include "net/network_manager.h"
#include "records/tasks.h"
#include "tables/tasks.h"
#include "ui/openings/instances.h"

bool BeginLoopTask(int id, int64_t npc) {
  Row<TaskMainCfg> task = FindTask(id);
  if (!task) return false;
  switch (TaskLineType(task->Line)) {
    case TaskLineType::TASK_LINE_GUILDLINE: Send(BeginGuildTasks{.npc = npc}); return true;
    case TaskLineType::TASK_LINE_BOUNTYLINE: Send(BeginBounties{.npc = npc}); return true;
    case TaskLineType::TASK_LINE_SPY: Send(BeginErrands{.npc = npc}); return true;
    // True although nothing is accepted yet, so that AcceptTask doesn't send its request as well.
    case TaskLineType::TASK_LINE_ESCORT: OpenPanel(SeeEscort{.task = id, .npc = npc}); return true;
    default: return false;
  }
}

void AcceptTask(int task, int64_t npc) {
  if (!BeginLoopTask(task, npc)) Send(AcceptTaskFrom{.task = task, .npc = npc});
}
void SubmitTask(int task, int64_t npc, bool isDoubled) {
  Send(HandInTask{.task = task, .npc = npc, .isDoubled = isDoubled});
}
