#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <stdexcept>

#include "base/object.h"

struct lua_State;
struct LuaException : std::runtime_error {
  using runtime_error::runtime_error;
};

// Runs scripts that can only use what this environment provides: values, texts, tables, numbers and coroutines,
// CallPanel and CallManager, and other scripts by `require`. Files and bytecode aren't available. Neither are text
// patterns, which can take minutes, and __gc, which can't be interrupted.
//
// Each call from outside has limits for steps and time. If a script exceeds them, or the limit for memory, each further
// step fails, even if it catches errors.
class LuaEnvironment : public Object {
 public:
  struct Limits {
    int64_t steps = 20'000'000;
    double seconds = 2;
    size_t memory = 32 << 20;
  };
  using Reader = std::function<std::optional<std::string>(const std::string& name)>;  // returns a script by its name

  explicit LuaEnvironment(Reader read) : LuaEnvironment(std::move(read), Limits()) {}
  LuaEnvironment(Reader read, Limits limits);
  ~LuaEnvironment() override;
  LuaEnvironment(const LuaEnvironment&) = delete;

  void DoString(const std::string& text, const std::string& chunkName);  // throws LuaException, and so do calls
  std::function<void()> GetAction(const std::string& global);  // empty if there is none
  void Tick();  // frees some memory; call it once a frame

 private:
  friend struct LuaSandbox;
  void Call(int arguments);
  void Charge(lua_State* state, int64_t steps);

  Reader read_;
  Limits limits_;
  lua_State* state_ = nullptr;
  size_t memory_ = 0, refused_ = 0;  // in bytes; `refused_` is the last amount that didn't fit
  int64_t steps_ = 0;
  double end_ = 0;  // when the current call must end
  bool isSpent_ = false;
};
