#pragma once
#include <optional>

#include "services/tasks/task_book.h"

// Runs the present step of a task: sets the player off to whoever waits for him, to the monsters, to the place where
// something is to be done, or opens what he needs. The server decides what comes of it.
namespace TaskRunner {
void Run(int task, bool isTapped);  // an automatic run waits while a new function is being presented
void Fly(int task);                 // the same by flying shoes, at once
void GoToGiver(int task);           // who has it, to talk to him
std::string WindowOf(int task);     // that its step opens; "": none
void CloseItsWindow(int task);      // the one that the step has opened, now that all is done there
bool HuntsForAnother(int task);     // that isn't done yet, and may share its prey
bool IsHuntedByHand(int task);      // its prey falls to a player who fights himself
bool IsHunt(int task);              // its goal is to bring somebody down
void EndItsHunt(int task);          // the player fights by himself for it; its goal is reached

// Where a step leads by the table of its kind; none without a row there.
struct StepLinks {
  int walks = 0, flies = 0;  // links, the second one by flying shoes
  bool beginsByItself = false;
};
std::optional<StepLinks> LinksOf(int task, TaskType step);
}  // namespace TaskRunner
