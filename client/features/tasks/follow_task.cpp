/*
 * Follows a quest's link if it is above 0, and otherwise begins the quest itself.
 */
#include "features/tasks/follow_task.h"

#include "behaviour/links/hyperlink_manager.h"
#include "play/input/begin_task.h"
#include "services/tasks/task_link.h"

void FollowTask(int task) {
  if (const int link = LinkOfTask(task); link > 0) HyperlinkManager::BeginHyperlink(link);
  else if (task > 0) BeginTask(task);
}
