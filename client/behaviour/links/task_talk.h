#pragma once
#include <string_view>

// The player turns to somebody and speaks with him of a task: one that he hands in, otherwise one that he accepts, for
// which `accepts` is the panel. False when a dialogue should have opened and did not.
bool TalkOfTask(int npc, std::string_view accepts);
