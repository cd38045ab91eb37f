#pragma once
#include "devtools/lua/lua_environment.h"
#include "platform/scene/manager.h"

// The place of scripts in the game. It exists for the whole run and does nothing until somebody stores an environment
// in it. The game does so only when it is started with --set lua_scripts=1: no update and no server can.
class LuaManager : public ManagerTemplate<LuaManager> {
 public:
  static inline Ref<LuaEnvironment> luaenv;
  static inline bool isDispose = false;
  static void Begin();  // makes an environment and starts the module "main"; failures are logged

  void LoadLuaFiles();
  void LoadLuaCodes();
  void LoadLuaBundles();
  void AddSearchPath(const std::string& fullPath);  // throws LuaException unless it begins at the root
  void AddSearchBundle(const std::string& bundleName);
  static std::string ToPackagePath(std::string path);  // "/data/Lua" -> "/data/Lua/?.lua"
  void StartLuaEnv();  // throws what the module throws

 private:
  void InitManager() override { isDispose = false; }
  void OnUpdate() override {
    if (luaenv) luaenv->Tick();
  }
  void OnDestroy() override;
  std::function<void()> luaStart, luaDispose;
};
