#pragma once
#include <set>

#include "services/tasks/task_book.h"

// Which quests the tracker lists, and in which order. Active quests move up until the list is rebuilt.
class TrackedTasks {
 public:
  static constexpr int Bounty = -2, Spy = -3;  // not quests, but entries that invite the player to accept one

  void Rebuild();
  void MoveUp(int task, int selected);  // to the top, but below `selected`; does nothing if `task` isn't listed
  const std::vector<int>& All() const { return taskIDList_; }
  int At(int index) const { return index >= 0 && size_t(index) < taskIDList_.size() ? taskIDList_[size_t(index)] : 0; }
  int IndexOf(int task) const;  // -1: not listed
  int Count() const { return int(taskIDList_.size()); }

  static int AcceptedOf(TaskLineType line);  // the last accepted quest of `line`; 0: none
  static int MainTask() { return AcceptedOf(TaskLineType::TASK_LINE_MAINLINE); }

  // The activities that are open to the player, from DailyActivities, and the panel that each one's button opens.
  static std::map<int, std::string> OpenActivities();

 private:
  std::vector<int> taskIDList_;
};
