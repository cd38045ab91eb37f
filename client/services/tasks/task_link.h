#pragma once  // To send the player on with a task by the link that its tables have for what it is at: LinkOfTask
#include "tables/tasks.h"

int LinkOfTask(int task);  // below 1: there is none
int LinkOfTask(int task, TaskType step);  // as if it were at a step of that kind
