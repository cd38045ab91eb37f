#pragma once  // To work something out beside the server's thread, which answers others meanwhile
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

  // On the server's thread. `work` touches nothing of the world. `then` is called there, too; once its owner has gone,
  // nobody needs the work any more.
  void Run(std::function<void()> work, Callback<void()> then) {
    if (areWaited) {
      Guarded(work);
      return then.OnItsOwn();
    }
    if (!worker_) worker_.emplace(1);
    waiting_.push_back({std::move(work), std::move(then)});
    if (!isBusy_) Next();
  }
  bool areWaited = false;  // for games that share the server's clock, in which no time passes while it works

 private:
  struct Task {
    std::function<void()> work;
    Callback<void()> then;
  };
  // One after the other, so that thousands who have left keep nobody waiting.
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
        then.OnItsOwn();
      });
    });
  }

  const Post post_;
  std::deque<Task> waiting_;  // the first one is being done
  bool isBusy_ = false;
  std::optional<WorkerPool> worker_;  // ends first
};

}  // namespace sandbox
