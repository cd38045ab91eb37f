#pragma once
#include <atomic>
#include <functional>

#include "base/log.h"
#include "base/routine.h"

// A few threads for work that touches no scene object: reading files, unpacking pictures.
class Workers {
 public:
  static void Run(std::function<void()> work);  // soon, in the order of the calls; what it throws is logged
  static void Rest();  // drops what has not begun and waits for the rest: before the program ends

  // Calls work(0), work(1) ... on all threads, this one too, and returns when all have ended. The
  // first exception comes out here; what had not begun by then is left out.
  static void ForEach(size_t count, const std::function<void(size_t)>& work);
};

// Something that a worker makes, such as a loaded asset. A routine can wait for it.
template <class T>
class Async : public Operation {
 public:
  static Ref<Async> Start(std::function<Ref<T>()> make) {
    Ref<Async> started = New<Async>();
    Workers::Run([started, make = std::move(make)] {
      Guarded([&] { started->result_ = make(); });
      started->done_ = true;
      started->done_.notify_all();
    });
    return started;
  }

  bool IsDone() const override { return done_; }
  Ref<T> Result() const { return done_ ? result_ : nullptr; }  // none before it is done, and when it failed
  Ref<T> Wait() const { done_.wait(false); return result_; }

 private:
  std::atomic<bool> done_ = false;
  Ref<T> result_;
};
