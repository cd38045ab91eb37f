#pragma once
#include <string>
#include <utility>

// What has happened since the last look: things under test add words, tests compare the whole.
inline std::string trace;
inline std::string Trace() { return std::exchange(trace, ""); }
