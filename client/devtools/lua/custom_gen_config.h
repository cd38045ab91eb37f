#pragma once
struct lua_State;

// What scripts and the game call of each other.
struct CustomGenConfig {
  struct Function {
    const char* name;
    int (*function)(lua_State*);
  };
  // CallPanel, CallManager: (name, operation, arguments...), see base/operation.h
  static const Function LuaCallHost[2];
  static constexpr const char* HostCallLua[] = {"mainStart", "mainDispose"};
};
