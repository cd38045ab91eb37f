#pragma once

// To be given new memory takes a program time, page by page: more than it takes to read all tables into it. So a game
// asks at its start for what each needs in its first minute, on a thread of its own and in large pages where the
// machine has them. Where that fails, memory comes as it is needed.
//
// Later, that thread gives the machine back every few minutes what lies free, but for what the next screens will need:
// a large screen may have wanted it once.
void PrepareMemory();
