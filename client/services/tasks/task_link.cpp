/*
 * Chooses a quest's link by its status first and by the kind of its step second. The form with one
 * argument takes the kind from the quest's record and hands over to the other, which reads the
 * tables.
 */
#include "services/tasks/task_link.h"

#include "services/tasks/task_book.h"
#include "tables/task_steps.h"

template <class Loader>
static int LinkOfStep(int task) {
  const auto step = ConfigManager::Get<Loader>()->GetConfig(task);
  return step ? step->ProcessHrefevent : 0;
}

int LinkOfTask(int id) {
  const auto task = TaskBook::Find(id);
  return LinkOfTask(id, TaskType(task && task->taskTarget ? task->taskTarget->taskType : 0));
}
int LinkOfTask(int id, TaskType step) {
  const Row<TaskMainCfg> row = FindTask(id);
  if (!row) return 0;
  const auto task = TaskBook::Find(id);
  // A quest that TaskBook doesn't find counts as running, so its link comes from the step.
  const int status = task ? task->Status() : TaskStatus::Running;
  if (status == TaskStatus::Done) return row->SubmitHrefevent;
  if (status == TaskStatus::Acceptable) return row->AcceptHrefevent;
  switch (step) {
    case TaskType::TASKTYPE_HUNT: return LinkOfStep<TaskHuntCfgLoader>(id);
    case TaskType::TASKTYPE_COLLECT: return LinkOfStep<TaskCollectCfgLoader>(id);
    case TaskType::TASKTYPE_INTERACTIVE: {
      const auto talk = ConfigManager::Get<TaskTalkCfgLoader>()->GetConfig(id);
      // Talks of another type, or without a row, use the link for handing in.
      return talk && talk->TalkType == 1 ? talk->ProcessHrefevent : row->SubmitHrefevent;
    }
    case TaskType::TASKTYPE_CUSTOM: return LinkOfStep<TaskDefineCfgLoader>(id);
    default: return 0;
  }
}
