#pragma once
#include <ctime>

inline double Milliseconds(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}
// Processor time of this thread, or of all threads of the program. Other programs don't count.
inline double Now() { return Milliseconds(CLOCK_THREAD_CPUTIME_ID); }
inline double NowOfAll() { return Milliseconds(CLOCK_PROCESS_CPUTIME_ID); }
