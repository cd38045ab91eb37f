#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

#include "base/routine.h"

// The thread that owns the scene.
class MainThread {
 public:
  static bool IsCurrent();
  static int Id();         // of the main thread
  static int CurrentId();  // of the calling thread

  // Runs `action` on the main thread at the start of the next frame. Actions run in the order of the calls. An
  // exception ends only that action and is logged. Any thread.
  static void Run(std::function<void()> action);
  static void Deliver();  // for the frame loop: runs the waiting actions
};

// Work given to a pool. Coroutines can wait for it.
class Work : public Operation {
 public:
  bool IsDone() const override { return done_; }
  const std::string& Error() const { return error_; }  // once done: the text of the exception, or empty

 private:
  friend class WorkerPool;
  std::function<void()> action_;
  std::string error_;
  std::atomic<bool> done_ = false;
};

// Threads that run work in the order in which it was given. Exceptions are logged. When a pool ends, it waits for
// running work and drops the rest, which is then done with an error.
class WorkerPool {
 public:
  explicit WorkerPool(int threads);
  ~WorkerPool();
  static WorkerPool& Shared();  // for calculations: one worker less than there are cores

  Ref<Work> Run(std::function<void()> action);
  int ThreadCount() const { return int(threads_.size()); }

 private:
  void Serve();
  std::mutex lock_;
  std::condition_variable changed_;
  std::deque<Ref<Work>> waiting_;
  bool ending_ = false;
  std::vector<std::thread> threads_;
};
