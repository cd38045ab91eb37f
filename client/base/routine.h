#pragma once
#include <coroutine>
#include <memory>

#include "base/object.h"

// A coroutine that pauses and continues in a later frame.
//
//   Routine CountDown(int n) {
//     for (; n > 0; --n) { ui.count->SetText(n); co_await Seconds(1); }
//   }
//   StartRoutine(CountDown(5));
//
// It can wait for NextFrame(), EndOfFrame() (after drawing), Seconds(s) of game time, RealSeconds(s), an Operation, or
// another Routine, which takes no frame if it doesn't pause.
// A routine ends when the component that started it is hidden or destroyed. If it is a method, it also ends with its
// object.
// Take parameters by value, because references are gone when the routine continues. Give lambdas and braced values a
// name before the co_await, because g++ 12 destroys such temporaries twice.
struct NextFrame {};
struct EndOfFrame {};
struct Seconds {
  explicit Seconds(double s) : count(s) {}
  double count;
};
struct RealSeconds {
  explicit RealSeconds(double s) : count(s) {}
  double count;
};

class Operation : public Object {  // something that takes a while, such as loading an asset
 public:
  virtual bool IsDone() const = 0;
};

class Routine {
 public:
  struct promise_type;
  enum class Stage { Frame, EndOfFrame };  // when a paused routine may continue

  explicit Routine(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~Routine();

  // Continues if the routine no longer has to wait. Returns false once it has ended. Passes its exceptions on.
  bool Step(Stage stage = Stage::Frame);
  bool HasLostObject() const;  // true for a method whose object has been destroyed

 private:
  std::coroutine_handle<promise_type> handle_;
};

struct Routine::promise_type {
  Ref<Object> self;  // the object of a method
  int pausedIn = -1;  // each pause lasts at least until the next frame
  Stage stage = Stage::Frame;
  double wakeTime = 0, realWakeTime = 0;
  Ref<Operation> operation;
  std::unique_ptr<Routine> inner;
  std::exception_ptr error, innerError;

  promise_type() = default;
  template <class T, class... Args>
    requires std::is_convertible_v<T, const Object&>
  promise_type(T&& object, Args&&...) : self(const_cast<Object*>(&static_cast<const Object&>(object))) {}

  Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { error = std::current_exception(); }

  struct Inner {  // pauses only when the inner routine does, and passes its exceptions on
    promise_type& outer;
    bool done;
    bool await_ready() const noexcept { return done; }
    void await_suspend(std::coroutine_handle<>) noexcept {}
    void await_resume() {
      if (outer.innerError) std::rethrow_exception(std::exchange(outer.innerError, nullptr));
    }
  };
  std::suspend_always await_transform(NextFrame);
  std::suspend_always await_transform(EndOfFrame);
  std::suspend_always await_transform(Seconds s);
  std::suspend_always await_transform(RealSeconds s);
  std::suspend_always await_transform(Ref<Operation> awaited);
  template <class T>
    requires std::derived_from<T, Operation>
  std::suspend_always await_transform(Ref<T> awaited) {
    return await_transform(Ref<Operation>(awaited));
  }
  Inner await_transform(Routine routine);
};
