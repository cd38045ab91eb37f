#pragma once
#include <set>

#include "services/tasks/task_book.h"

// Which tasks the tracker lists, and in which order. What the player is at moves up, until the list is made anew.
class TrackedTasks {
 public:
  static constexpr int Bounty = -2, Spy = -3;  // no tasks: they invite to take one

  void Rebuild();
  void MoveUp(int task, int selected);  // to the top, but below the selected one; one that isn't listed changes nothing
  const std::vector<int>& All() const { return m_taskIDList_; }
  int At(int index) const {
    return index >= 0 && size_t(index) < m_taskIDList_.size() ? m_taskIDList_[size_t(index)] : 0;
  }
  int IndexOf(int task) const;  // -1: none
  int Count() const { return int(m_taskIDList_.size()); }

  static int AcceptedOf(TaskLineType line);  // the last one of it; 0: none
  static int MainTask() { return AcceptedOf(TaskLineType::TASK_LINE_MAINLINE); }

  // Activities that are open to the player by DailyActivities, with the panel that each button of theirs opens.
  static std::map<int, std::string> OpenActivities();

 private:
  std::vector<int> m_taskIDList_;
};
