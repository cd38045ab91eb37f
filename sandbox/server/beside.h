#pragma once  // To run slow work on another thread while the server goes on: Beside::Run
#include <deque>
#include <functional>
#include <optional>

#include "base/callback.h"
#include "platform/device/threads.h"

namespace sandbox {

class Beside {
 public:
  using Post = std::function<void(std::function<void()>)>;  // runs a step on the server's thread, soon
  explicit Beside(Post post) : post_(std::move(post)) {}

  // Call it on the server's thread. `work` runs on another one, so it must not touch the world. Then `then` is called
  // on the server's thread. Work is skipped if the owner of `then` is gone before it begins.
  void Run(std::function<void()> work, Callback<void()> then) {
    if (areWaited) {
      Guarded(work);
      return then.CallGuarded();
    }
    if (!worker_) worker_.emplace(1);
    waiting_.push_back({std::move(work), std::move(then)});
    if (!isBusy_) Next();
  }
  bool areWaited = false;  // runs the work at once, on the server's thread, for games that share its clock

 private:
  struct Task {
    std::function<void()> work;
    Callback<void()> then;
  };
  // Runs one task at a time. Tasks of clients that have left are dropped, so that they delay nobody.
  void Next() {
    while (!waiting_.empty() && !waiting_.front().then) waiting_.pop_front();
    isBusy_ = !waiting_.empty();
    if (!isBusy_) return;
    worker_->Run([this, work = waiting_.front().work] {
      Guarded(work);
      post_([this] {
        const Callback<void()> then = std::move(waiting_.front().then);
        waiting_.pop_front();
        Next();
        then.CallGuarded();
      });
    });
  }

  const Post post_;
  std::deque<Task> waiting_;  // the first one is running
  bool isBusy_ = false;
  std::optional<WorkerPool> worker_;  // destroyed first
};

}  // namespace sandbox
