#pragma once
#include <ctime>

inline double Milliseconds(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}
// What this thread, or all threads of the program, have worked; others may use the machine too.
inline double Now() { return Milliseconds(CLOCK_THREAD_CPUTIME_ID); }
inline double NowOfAll() { return Milliseconds(CLOCK_PROCESS_CPUTIME_ID); }
