#pragma once
#include <functional>

// Calls work(0), work(1) ... on all threads, this one too, and returns when all have ended. The
// first exception comes out here; what had not begun by then is left out. Work may use it in turn.
void ForEachOnAllThreads(size_t count, const std::function<void(size_t)>& work);
