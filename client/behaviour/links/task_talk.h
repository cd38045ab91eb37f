#pragma once
#include <string_view>

// Turns the player to a person and opens the talk about a quest: one to hand in, or else one to accept. `acceptPanel`
// is the panel for accepting. Returns false if the talk for handing in couldn't open.
bool TalkOfTask(int npc, std::string_view acceptPanel);
