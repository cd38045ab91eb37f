#include "services/tasks/go_on_with_tasks.h"

#include "core/managers.h"
#include "core/panels.h"
#include "services/tasks/task_book.h"

void GoOnWithTasks(TaskLineType line, int startLink) {
  const auto loop = TaskBook::Loop(int(line));
  if (!loop || loop->loopStatus == TaskStatus::Acceptable) CallManager("HyperlinkManager", "BeginHyperlink", {startLink});
  else if (loop->loopStatus == TaskStatus::Running && loop->taskID > 0) CallPanel("CityTaskUIPanel", "ExecuteTaskTraceTalk", {loop->taskID});
}
