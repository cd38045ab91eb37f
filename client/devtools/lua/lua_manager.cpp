/*
 * Sets up scripts and ends them with the manager. Begin creates the environment, adds the folder
 * or the bundle that LuaFileUtils reads from, and then runs the module "main", which needs both.
 * StartLuaEnv picks up two functions by name, calls one at once and keeps the other for OnDestroy.
 */
#include "devtools/lua/lua_manager.h"

#include "base/text.h"
#include "devtools/lua/custom_gen_config.h"
#include "devtools/lua/lua_const.h"
#include "devtools/lua/lua_file_utils.h"

REGISTER(LuaManager);

void LuaManager::Begin() {
  Guarded([] {
    luaenv = New<LuaEnvironment>([](const std::string& name) { return LuaFileUtils::Instance()->ReadFile(name); });
    Instance()->LoadLuaFiles();
    Instance()->StartLuaEnv();
  });
}

void LuaManager::LoadLuaFiles() {
  if (LuaConst::beBundle) {
    LoadLuaBundles();
  } else {
    LoadLuaCodes();
  }
}
void LuaManager::LoadLuaCodes() { AddSearchPath(LuaConst::luaDir()); }
void LuaManager::LoadLuaBundles() { AddSearchBundle("lua.bundle"); }

void LuaManager::AddSearchPath(const std::string& fullPath) {
  if (!fullPath.starts_with('/')) throw LuaException(fullPath + " is not a full path");
  LuaFileUtils::Instance()->AddSearchPath(ToPackagePath(fullPath), false);
}
void LuaManager::AddSearchBundle(const std::string& bundleName) {
  const std::string path = LuaConst::GetLuaAssetBundlePath(bundleName);
  const Ref<Bundle> bundle = Files::Exists(path) ? Bundle::Open(bundleName, path) : nullptr;
  // "lua.bundle" is stored as "lua", which is where names without a bundle are looked up.
  if (bundle) LuaFileUtils::Instance()->AddSearchBundle(LuaConst::Lower(ReplaceAll(bundleName, ".bundle", "")), bundle);
}
std::string LuaManager::ToPackagePath(std::string path) {
  path = ReplaceAll(path, "\\", "/");
  if (!path.empty() && !path.ends_with('/')) path += '/';
  return path + "?.lua";
}

void LuaManager::StartLuaEnv() {
  if (!luaenv) return LogError("There is no environment for scripts.");
  luaenv->DoString("require 'main'", "chunk");
  // "main" has to run first, because it can define these globals. A missing one gives an empty
  // function, which is skipped.
  luaStart_ = luaenv->GetAction(CustomGenConfig::HostCallLua[0]);
  luaDispose_ = luaenv->GetAction(CustomGenConfig::HostCallLua[1]);
  if (luaStart_) luaStart_();
}
void LuaManager::OnDestroy() {
  if (luaDispose_) Guarded(luaDispose_);
  // The actions hold references to the environment, which would outlive luaenv if they weren't
  // emptied.
  luaStart_ = luaDispose_ = nullptr;
  luaenv = nullptr;
  isDispose = true;
  LuaFileUtils::Instance()->Dispose();
}
