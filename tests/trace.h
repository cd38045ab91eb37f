#pragma once
#include <string>
#include <utility>

// A log of the events since the last call of Trace(). Tested objects add words, and tests compare the whole text.
inline std::string trace;
inline std::string Trace() { return std::exchange(trace, ""); }
