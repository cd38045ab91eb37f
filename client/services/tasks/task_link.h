#pragma once  // To find the link that leads the player to the next place of a quest: LinkOfTask
#include "tables/tasks.h"

int LinkOfTask(int task);  // below 1: none
int LinkOfTask(int task, TaskType step);  // as if the quest was at a step of this kind
