/*
 * Chooses the next step from the line's loop record: the link, the running task's trace, or
 * nothing in other states.
 */
#include "services/tasks/go_on_with_tasks.h"

#include "core/managers.h"
#include "core/panels.h"
#include "services/tasks/task_book.h"
#include "services/tasks/task_flow.h"

void GoOnWithTasks(TaskLineType line, int startLink) {
  // Set before either call below, so both find the line already stored.
  TaskFlow::State().lineType = line == TaskLineType::TASK_LINE_ESCORT ? 0 : int(line);
  const auto loop = TaskBook::Loop(int(line));
  if (!loop || loop->loopStatus == TaskStatus::Acceptable)
    CallManager("HyperlinkManager", "BeginHyperlink", {startLink});
  else if (loop->loopStatus == TaskStatus::Running && loop->taskID > 0)
    CallPanel("CityTaskUIPanel", "ExecuteTaskTraceTalk", {loop->taskID});
}
