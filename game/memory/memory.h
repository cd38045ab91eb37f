#pragma once

// To be given new memory takes a program time, page by page: more than it takes to read all tables into it. So a game
// asks at its start for what each needs in its first minute, on a thread of its own and in large pages where the machine
// has them. Where that fails, memory comes as it is needed.
void PrepareMemory();

// Gives the machine back what lies free, but for what the next screens will need. Whatever opens first afterwards waits for
// new pages, so this is for when a place has been left anyway.
void GiveBackMemory();
