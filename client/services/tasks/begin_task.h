#pragma once  // To have a task taken or handed in
#include <cstdint>

// The player takes a task from somebody. Of the guild's, of bounties and of spying he gets whichever is next, and an
// escort asks him first for whom. `npc` is the object, not the config id.
bool BeginLoopTask(int task, int64_t npc);  // false for any other line: nothing is done
void AcceptTask(int task, int64_t npc);
void SubmitTask(int task, int64_t npc, bool isDoubled);
