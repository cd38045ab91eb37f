#include "play/input/begin_task.h"

#include "core/panels.h"
#include "net/network_manager.h"
#include "records/scenes.h"
#include "services/tasks/task_flow.h"

void BeginTask(int task) {
  if (CallPanel("CityTaskUIPanel", "BeginTask", {task})) return;
  TaskFlow::State().Defer(task, 0);
  // A paid event isn't left unasked. The quest goes on afterwards.
  if (MainPlayer()->Get(prop::HasPaidEntry) < 1) Send(LeaveInstance{});
}
