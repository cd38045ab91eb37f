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
  static int CurrentId();  // of the calling one

  // Runs the action on the main thread when the next frame begins; from any thread, in the order
  // of the calls. An exception ends that action alone and is logged.
  static void Run(std::function<void()> action);
  static void Deliver();  // for the frame loop
};

// Work given to a pool. A routine can wait for it.
class Work : public Operation {
 public:
  bool IsDone() const override { return done_; }
  const std::string& Error() const { return error_; }  // once done: what the work threw, else empty

 private:
  friend class WorkerPool;
  std::function<void()> action_;
  std::string error_;
  std::atomic<bool> done_ = false;
};

// Threads that take work in the order in which it was given. What work throws is logged. The end
// of a pool waits for the work under way and drops the rest, which then reads as done with an error.
class WorkerPool {
 public:
  explicit WorkerPool(int threads);
  ~WorkerPool();
  static WorkerPool& Shared();  // for calculating: one worker for each core but one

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
