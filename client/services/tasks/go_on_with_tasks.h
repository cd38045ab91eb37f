#pragma once  // To lead the player to the next bounty, guild task or errand of spies: GoOnWithTasks
#include "tables/tasks.h"

// Of the tasks that come one after the other: to whoever has the first one, by that link, or on with the one at hand.
// From then on these go on by themselves.
void GoOnWithTasks(TaskLineType line, int startLink);
