#pragma once
#include <ctime>

inline double Now() {  // milliseconds that this thread has worked; others may use the machine too
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}
