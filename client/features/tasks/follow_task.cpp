#include "features/tasks/follow_task.h"

#include "behaviour/links/hyperlink_manager.h"
#include "play/input/begin_task.h"
#include "services/tasks/task_book.h"
#include "tables/task_steps.h"

static int LinkOf(int id) {
  const auto task = TaskBook::Find(id);
  Row<TaskMainCfg> row = FindTask(id);
  if (!task || !row) return 0;
  if (task->IsDone()) return row->SubmitHrefevent;
  if (task->Status() == TaskStatus::Acceptable) return row->AcceptHrefevent;
  auto of = [](const auto& step) { return step ? step->ProcessHrefevent : 0; };
  switch (task->taskTarget ? TaskType(task->taskTarget->taskType) : TaskType::TASKTYPE_OTHER) {
    case TaskType::TASKTYPE_HUNT: return of(ConfigManager::Get<TaskHuntCfgLoader>()->GetConfig(id));
    case TaskType::TASKTYPE_COLLECT: return of(ConfigManager::Get<TaskCollectCfgLoader>()->GetConfig(id));
    case TaskType::TASKTYPE_INTERACTIVE: {
      auto talk = ConfigManager::Get<TaskTalkCfgLoader>()->GetConfig(id);
      return talk && talk->TalkType == 1 ? talk->ProcessHrefevent : row->SubmitHrefevent;
    }
    case TaskType::TASKTYPE_CUSTOM: return of(ConfigManager::Get<TaskDefineCfgLoader>()->GetConfig(id));
    default: return 0;
  }
}

void FollowTask(int task) {
  if (const int link = LinkOf(task); link > 0) HyperlinkManager::BeginHyperlink(link);
  else if (task > 0) BeginTask(task);
}
