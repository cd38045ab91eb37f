#pragma once  // To work something out beside the server's thread, which answers others meanwhile
#include <functional>
#include <optional>

#include "base/callback.h"
#include "platform/device/threads.h"

namespace sandbox {

class Beside {
 public:
  using Post = std::function<void(std::function<void()>)>;  // runs a step on the server's thread, soon
  explicit Beside(Post post) : post_(std::move(post)) {}

  // `work` touches nothing of the world. `then` is called on the server's thread, unless its owner has gone by then.
  void Run(std::function<void()> work, Callback<void()> then) {
    if (areWaited) {
      Guarded(work);
      return then.OnItsOwn();
    }
    if (!worker_) worker_.emplace(1);
    worker_->Run([=, this] {
      Guarded(work);
      post_([then] { then.OnItsOwn(); });
    });
  }
  bool areWaited = false;  // for games that share the server's clock, in which no time passes while it works

 private:
  const Post post_;
  std::optional<WorkerPool> worker_;  // ends first
};

}  // namespace sandbox
