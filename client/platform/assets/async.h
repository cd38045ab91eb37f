#pragma once
#include "base/log.h"
#include "platform/device/threads.h"

// A result that a worker thread makes, such as a loaded asset. Coroutines can wait for it.
template <class T>
class Async : public Operation {
 public:
  static Ref<Async> Start(std::function<Ref<T>()> make) {  // if `make` throws, that is logged and the result is none
    Ref<Async> started = New<Async>();
    WorkerPool::Shared().Run([started, make = std::move(make)] {
      Guarded([&] { started->result_ = make(); });
      started->done_ = true;
      started->done_.notify_all();
    });
    return started;
  }

  bool IsDone() const override { return done_; }
  Ref<T> Result() const { return done_ ? result_ : nullptr; }  // none until it is done, and if it failed
  Ref<T> Wait() const {
    done_.wait(false);
    return result_;
  }

 private:
  std::atomic<bool> done_ = false;
  Ref<T> result_;
};
