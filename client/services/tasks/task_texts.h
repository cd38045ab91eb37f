#pragma once  // To say what a task is called and asks for: TaskTexts
#include "services/tasks/task_book.h"

// What players read about a task, in the tracker as well as in the panels of tasks.
namespace TaskTexts {
int KeyOf(int task);  // whose texts it has: another one's, or its own
std::string Name(int task);
std::string Talk(int task);
std::string Level(const TaskMainCfg& task);  // from which on one may take it

std::string Format(int task);                                      // of the step, with {0} and on
// How far he is; whom or what it is about stands there in that colour.
std::string Step(const TaskProInfo& task, std::string_view color = "#00FF00FF");
// Before it runs, from the tables: nothing is done yet, or everything.
std::string ComingStep(int task, bool isDone, std::string_view color = "#00FF00FF");
}  // namespace TaskTexts
