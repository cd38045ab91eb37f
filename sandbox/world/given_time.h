#pragma once
#include <cstdint>

namespace sandbox {
void SetRealNow(int64_t milliseconds);  // sets what RealNow returns; 0: the time of this machine
void SetClockSure(bool isSure);          // while that time is given: whether it counts as set by a time server
}  // namespace sandbox
