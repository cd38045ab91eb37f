#include "platform/device/threads.h"

#include <unistd.h>

#include <list>

#include "base/log.h"
#include "platform/device/frame_time.h"

namespace {
struct Actions {
  std::mutex lock;
  std::vector<std::function<void()>> waiting;
};
Actions& ForMain() {
  static Actions& actions = *new Actions;  // never deleted, because workers may still use it at the end
  return actions;
}
}  // namespace

int MainThread::Id() { return getpid(); }  // the main thread's ID equals the process ID
int MainThread::CurrentId() {
  static thread_local const int id = gettid();
  return id;
}
bool MainThread::IsCurrent() { return CurrentId() == Id(); }

void MainThread::Run(std::function<void()> action) {
  std::scoped_lock hold(ForMain().lock);
  ForMain().waiting.push_back(std::move(action));
}

void MainThread::Deliver() {
  std::vector<std::function<void()>> now;
  {
    std::scoped_lock hold(ForMain().lock);
    now.swap(ForMain().waiting);
  }
  for (auto& action : now) Guarded(action);
}

// Counts the work of all pools.
static std::atomic<int> unfinished = 0;
static void Finish(int works) {
  if ((unfinished -= works) == 0) unfinished.notify_all();
}

// If FrameTime::stands, the workers rest until the end of the frame, when they are awaited. So the speed of workers
// never changes what a frame finds done.
namespace {
std::atomic<bool> rest = false;
struct Pool {
  std::mutex& lock;
  std::condition_variable& changed;
};
struct Pools {
  std::mutex lock;
  std::list<Pool> all;
};
Pools& AllPools() {
  static Pools& pools = *new Pools;  // never deleted, for the same reason
  return pools;
}
}  // namespace

void FrameTime::AwaitWorkers() {
  if (rest.exchange(false) && unfinished > 0) {
    std::scoped_lock hold(AllPools().lock);
    for (Pool& pool : AllPools().all) {
      std::scoped_lock held(pool.lock);  // with the lock, no worker can miss the notice while it falls asleep
      pool.changed.notify_all();
    }
  }
  for (int left; (left = unfinished) > 0;) unfinished.wait(left);
  rest = stands;
}

WorkerPool::WorkerPool(int threads) {
  std::scoped_lock hold(AllPools().lock);
  AllPools().all.push_back({lock_, changed_});
  for (int i = 0; i < std::max(threads, 1); ++i) threads_.emplace_back([this] { Serve(); });
}

WorkerPool::~WorkerPool() {
  {
    std::scoped_lock hold(AllPools().lock);
    AllPools().all.remove_if([this](const Pool& pool) { return &pool.lock == &lock_; });
  }
  {
    std::scoped_lock hold(lock_);
    ending_ = true;
    for (Ref<Work>& work : waiting_) {
      work->error_ = "ended before it began";
      work->done_ = true;
    }
    Finish(int(waiting_.size()));
    waiting_.clear();
  }
  changed_.notify_all();
  for (std::thread& thread : threads_) thread.join();
}

WorkerPool& WorkerPool::Shared() {
  static WorkerPool pool(int(std::thread::hardware_concurrency()) - 1);
  return pool;
}

Ref<Work> WorkerPool::Run(std::function<void()> action) {
  Ref<Work> work = New<Work>();
  work->action_ = std::move(action);
  {
    std::scoped_lock hold(lock_);
    ++unfinished;
    waiting_.push_back(work);
  }
  if (!rest) changed_.notify_one();
  return work;
}

void WorkerPool::Serve() {
  for (;;) {
    Ref<Work> work;
    {
      std::unique_lock hold(lock_);
      changed_.wait(hold, [this] { return ending_ || (!waiting_.empty() && !rest); });
      if (ending_) return;
      work = std::move(waiting_.front());
      waiting_.pop_front();
    }
    try {
      work->action_();
    } catch (const std::exception& error) {
      work->error_ = error.what();
      LogException(error.what());
    }
    work->action_ = nullptr;  // frees what the action holds before anyone sees that it is done
    work->done_ = true;
    Finish(1);
  }
}
