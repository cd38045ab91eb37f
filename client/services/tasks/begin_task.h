#pragma once  // To accept or hand in a quest: AcceptTask, SubmitTask
#include <cstdint>

// Accepts a quest from an NPC. For guild, bounty and spy quests, the player gets the next one of its kind. Escort
// quests first open a panel to choose from. `npc` is the ID of the object, not the config ID.
bool BeginLoopTask(int task, int64_t npc);  // false for other kinds of quests, which it doesn't accept
void AcceptTask(int task, int64_t npc);
void SubmitTask(int task, int64_t npc, bool isDoubled);
