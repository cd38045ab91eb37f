/*
 * Offers the quest to the tracker panel first; if that doesn't take it, defers it, then asks to
 * leave the instance, unless an entry would be lost.
 */
#include "play/input/begin_task.h"

#include "core/panels.h"
#include "net/network_manager.h"
#include "records/scenes.h"
#include "services/tasks/task_flow.h"
#include "tables/scene_kind.h"

void BeginTask(int task) {
  if (CallPanel("CityTaskUIPanel", "BeginTask", {task})) return;
  TaskFlow::State().Defer(task, 0);
  if (!WouldLoseEntry()) Send(LeaveInstance{});
}
