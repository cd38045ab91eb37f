#pragma once
#include <optional>

#include "services/tasks/task_book.h"

// Runs the present step of a task: sets the player off to whoever waits for him, to the monsters, to the place where
// something is to be done, or opens what he needs. The server decides what comes of it.
namespace TaskRunner {
void Run(int task, bool isTapped);  // an automatic run waits while a new function is being presented
bool Fly(int task);                 // the same by flying shoes, at once; whether a link leads there
void GoToGiver(int task);           // who has it, to talk to him

// Where a step leads by the table of its kind; none without a row there.
struct StepLinks {
  int walks = 0, flies = 0;  // links, the second one by flying shoes
  bool beginsByItself = false;
};
std::optional<StepLinks> LinksOf(int task, TaskType step);
}  // namespace TaskRunner
