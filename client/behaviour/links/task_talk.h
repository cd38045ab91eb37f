#pragma once
#include <string_view>

#include "tables/tasks.h"

// The player turns to somebody and speaks with him of a task: one that he hands in, otherwise one that he accepts, for
// which `accepts` is the panel, of a certain line before all others. False when a dialogue should have opened and did
// not.
bool TalkOfTask(int npc, std::string_view accepts, int line = 0);
