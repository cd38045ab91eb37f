#pragma once
#include <optional>

#include "services/tasks/task_book.h"

// Runs the current step of a quest. It leads the player to a person, to monsters or to a place, or opens the panel that
// is needed. The server decides about the result.
namespace TaskRunner {
void Run(int task, bool isTapped);  // unless `isTapped`, it waits while a new function is being presented
bool Fly(int task);  // the same with flying shoes, at once; returns whether a link leads there
void GoToGiver(int task);  // leads the player to the person who gives the quest

// The links of a quest's step. None if the table of its kind has no row for it.
struct StepLinks {
  int walks = 0, flies = 0;  // the link for walking, and the one for flying shoes
  bool beginsByItself = false;
};
std::optional<StepLinks> LinksOf(int task, TaskType step);
}  // namespace TaskRunner
