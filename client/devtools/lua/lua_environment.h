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

// A place for scripts that can reach nothing but what it gives them: plain values, texts, tables, numbers and
// coroutines; CallPanel and CallManager; and other scripts, by `require`. There are no files, no bytecode, no patterns
// of texts, which can take minutes, and no __gc, which nobody can interrupt.
//
// Each call from outside may take so many steps and so long. A script that takes more, or more memory, is at its end:
// every further step fails, whatever it catches.
class LuaEnvironment : public Object {
 public:
  struct Limits {
    int64_t steps = 20'000'000;
    double seconds = 2;
    size_t memory = 32 << 20;
  };
  using Reader = std::function<std::optional<std::string>(const std::string& name)>;  // a script by its name

  explicit LuaEnvironment(Reader read) : LuaEnvironment(std::move(read), Limits()) {}
  LuaEnvironment(Reader read, Limits limits);
  ~LuaEnvironment() override;
  LuaEnvironment(const LuaEnvironment&) = delete;

  void DoString(const std::string& text, const std::string& chunkName);  // throws LuaException, as calls do
  std::function<void()> GetAction(const std::string& global);            // empty when there is none
  void Tick();                                                           // tidies up a little; once a frame

 private:
  friend struct LuaSandbox;
  void Call(int arguments);
  void Charge(lua_State* state, int64_t steps);

  Reader read_;
  Limits limits_;
  lua_State* state_ = nullptr;
  size_t memory_ = 0, refused_ = 0;  // bytes; refused_: what did not fit last
  int64_t steps_ = 0;
  double end_ = 0;  // of the call that runs
  bool isSpent_ = false;
};
