#pragma once
#include <cstdint>

namespace sandbox {
void SetRealNow(int64_t milliseconds);  // from now on RealNow is what is said here; 0: the time of this machine
}  // namespace sandbox
