#pragma once  // To get the name, the description and the current step of a quest: TaskTexts
#include "services/tasks/task_book.h"

// The texts of a quest, for the quest tracker and the quest panels.
namespace TaskTexts {
int KeyOf(int task);  // the quest whose texts it uses: its own or those of another quest
std::string Name(int task);
std::string Talk(int task);
std::string Level(const TaskMainCfg& task);  // the level required to accept it

// The text of the step, with placeholders such as {0}.
std::string Format(int task);
// The current step with its progress. The target's name has the given colour.
std::string Step(const TaskProInfo& task, std::string_view color = "#00FF00FF");
// The same for a quest that hasn't started, from the tables: with nothing done yet, or with everything done.
std::string ComingStep(int task, bool isDone, std::string_view color = "#00FF00FF");
}  // namespace TaskTexts
