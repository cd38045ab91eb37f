/*
 * Runs work on one to seven threads with a common queue, and spreads numbered work over them. The
 * pool is a static in a function, so its threads start with the first call that needs them. Add
 * appends to the queue and Work takes from its front, both under one lock, while busy_ counts what
 * runs outside it. ForEach only asks the pool for help: the caller takes indices too, so it ends
 * even if no helper ever begins.
 */
#include "base/workers.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace {
class Pool {
 public:
  Pool() {
    // Leaves one processor to the caller: 4 give 3 threads, 16 give 7. An unknown number is
    // reported as 0, which becomes -1 and then 1.
    size_t count = std::clamp<int>(int(std::thread::hardware_concurrency()) - 1, 1, 7);
    for (size_t i = 0; i < count; ++i) threads_.emplace_back([this] { Work(); });
  }
  ~Pool() {  // what has not begun is dropped
    {
      std::scoped_lock hold(lock_);
      ending_ = true;
    }
    wake_.notify_all();
    for (std::thread& thread : threads_) thread.join();
  }

  void Add(std::function<void()> work) {
    {
      std::scoped_lock hold(lock_);
      waiting_.push_back(std::move(work));
    }
    wake_.notify_one();
  }
  size_t ThreadCount() const { return threads_.size(); }
  // Must not be called by work in the pool, whose own share of busy_ would keep it waiting
  // forever.
  void Rest() {
    std::unique_lock hold(lock_);
    waiting_.clear();
    idle_.wait(hold, [&] { return busy_ == 0; });
  }

 private:
  void Work() {
    for (std::unique_lock hold(lock_);;) {
      wake_.wait(hold, [&] { return ending_ || !waiting_.empty(); });
      if (ending_) return;
      std::function<void()> work = std::move(waiting_.front());
      waiting_.pop_front();
      ++busy_;
      hold.unlock();
      Guarded(work);
      work = nullptr;  // what it refers to may end here, outside the lock
      hold.lock();
      if (--busy_ == 0) idle_.notify_all();
    }
  }

  std::mutex lock_;
  std::condition_variable wake_, idle_;
  std::deque<std::function<void()>> waiting_;
  bool ending_ = false;
  int busy_ = 0;
  std::vector<std::thread> threads_;
};

Pool& Threads() {
  static Pool pool;
  return pool;
}
}  // namespace

void Workers::Run(std::function<void()> work) { Threads().Add(std::move(work)); }

void Workers::Rest() { Threads().Rest(); }

void Workers::ForEach(size_t count, const std::function<void(size_t)>& work) {
  struct Shared {
    std::atomic<size_t> next = 0, ended = 0;
    std::atomic<bool> failed = false;
    std::mutex lock;
    std::exception_ptr error;
  };
  auto shared = std::make_shared<Shared>();
  // A helper may begin after ForEach has returned. Then `next` has already reached `count`, so it
  // doesn't touch `work`, and its copy of `shared` keeps the counters alive.
  auto takePart = [shared, count, &work] {  // `work` is there while an index is left
    for (size_t i; (i = shared->next++) < count;) {
      try {
        if (!shared->failed) work(i);
      } catch (...) {
        std::scoped_lock hold(shared->lock);
        if (!shared->failed.exchange(true)) shared->error = std::current_exception();
      }
      // Failed and skipped indices count too, or the caller would wait forever.
      ++shared->ended;
      shared->ended.notify_all();
    }
  };
  // For 3 indices and 7 threads, this adds 2 helpers, as the caller is the third.
  for (size_t i = 1; i < std::min(count, Threads().ThreadCount() + 1); ++i) Threads().Add(takePart);
  takePart();
  for (size_t ended; (ended = shared->ended) < count;) shared->ended.wait(ended);
  if (shared->error) std::rethrow_exception(shared->error);
}
