#pragma once
#include "devtools/lua/lua_environment.h"
#include "platform/scene/manager.h"

// Starts scripts. It does nothing until an environment is set, and the game only does that when it is started with
// --set lua_scripts=1. Updates and servers can't.
class LuaManager : public ManagerTemplate<LuaManager> {
 public:
  static inline Ref<LuaEnvironment> luaenv;
  static inline bool isDispose = false;
  static void Begin();  // creates an environment and starts the module "main"; logs errors

  void LoadLuaFiles();
  void LoadLuaCodes();
  void LoadLuaBundles();
  void AddSearchPath(const std::string& fullPath);  // throws LuaException unless the path is absolute
  void AddSearchBundle(const std::string& bundleName);
  static std::string ToPackagePath(std::string path);  // "/data/Lua" gives "/data/Lua/?.lua"
  void StartLuaEnv();  // passes on the module's errors

 private:
  void InitManager() override { isDispose = false; }
  void OnUpdate() override {
    if (luaenv) luaenv->Tick();
  }
  void OnDestroy() override;
  std::function<void()> luaStart_, luaDispose_;
};
