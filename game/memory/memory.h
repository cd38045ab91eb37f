#pragma once

// New memory costs time, page by page: more than it takes to read all tables into it. So the game asks at its start for
// the memory of its first minute, on a thread of its own and in large pages if the machine has them. If that fails,
// memory comes as it is needed.
//
// Later this thread returns free memory to the machine every few minutes. It keeps enough for the next screens.
void PrepareMemory();
