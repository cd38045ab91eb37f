#pragma once
#include <functional>

// Calls work(0), work(1) and so on, on all threads including this one, and returns when all calls have ended. After an
// exception, no new calls start, and it is thrown again here. `work` may call this function, too.
void ForEachOnAllThreads(size_t count, const std::function<void(size_t)>& work);
