#pragma once
#include <string_view>

// Turns the player to a person and opens the talk about a quest: one to hand in, or else one to accept. `accepts` is
// the panel for accepting. Returns false if a dialogue should have opened but didn't.
bool TalkOfTask(int npc, std::string_view accepts);
