/*
 * Spreads a loop over the calling thread and the pool's threads, which take the next free index
 * from a shared counter until none is left.
 */
#include "packer/parallel.h"

#include "platform/device/threads.h"

void ForEachOnAllThreads(size_t count, const std::function<void(size_t)>& work) {
  struct Shared {
    std::atomic<size_t> next = 0, ended = 0;
    std::atomic<bool> failed = false;
    std::exception_ptr error;
  };
  // A pool thread may begin its part after this function has returned. It then finds no index
  // left, and its own copy of the pointer keeps the counters alive.
  auto shared = std::make_shared<Shared>();
  auto takePart = [shared, count, &work] {  // `work` exists as long as an index is left
    for (size_t i; (i = shared->next++) < count;) {
      try {
        if (!shared->failed) work(i);
      } catch (...) {
        if (!shared->failed.exchange(true)) shared->error = std::current_exception();
      }
      // Failed and skipped calls count too, otherwise the wait below would not end.
      ++shared->ended;
      shared->ended.notify_all();
    }
  };
  for (size_t i = 1; i < std::min(count, size_t(WorkerPool::Shared().ThreadCount()) + 1); ++i)
    WorkerPool::Shared().Run(takePart);
  takePart();
  for (size_t ended; (ended = shared->ended) < count;) shared->ended.wait(ended);
  if (shared->error) std::rethrow_exception(shared->error);
}
