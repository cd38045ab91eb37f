#pragma once
struct lua_State;

// The functions that scripts and the game call from each other.
struct CustomGenConfig {
  struct Function {
    const char* name;
    int (*function)(lua_State*);
  };
  // CallPanel and CallManager take (name, function, arguments...), see base/operation.h.
  static const Function LuaCallHost[2];
  static constexpr const char* HostCallLua[] = {"mainStart", "mainDispose"};
};
