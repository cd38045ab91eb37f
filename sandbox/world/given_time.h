#pragma once
#include <cstdint>

namespace sandbox {
void SetRealNow(int64_t milliseconds);  // sets what RealNow returns; 0: the time of this machine
}  // namespace sandbox
