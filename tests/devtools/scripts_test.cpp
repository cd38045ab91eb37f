#include <gtest/gtest.h>

#include "base/log.h"
#include "devtools/lua/lua_const.h"
#include "devtools/lua/lua_file_utils.h"
#include "devtools/lua/lua_manager.h"

namespace {
struct ScriptHost : ManagerTemplate<ScriptHost> {
  OPERATION(Twice);
  int Twice(int number) { return 2 * number; }
};
REGISTER(ScriptHost);

struct Scripts : testing::Test {
  std::string logged;
  void SetUp() override {
    SetLogListener([this](LogLevel, std::string_view text) { logged += std::string(text) + "\n"; });
  }
  void TearDown() override { SetLogListener({}); }
  std::map<std::string, std::string> modules;
  Ref<LuaEnvironment> New_() {
    return New<LuaEnvironment>([this](const std::string& name) {
      return modules.contains(name) ? std::optional(modules[name]) : std::nullopt;
    }, LuaEnvironment::Limits{.steps = 3'000'000, .seconds = 5, .memory = 8 << 20});
  }
  std::string Run(const std::string& text) {  // returns the script's output and its error
    logged.clear();
    try {
      New_()->DoString(text, "=script");
    } catch (const LuaException& error) { logged += std::string("error: ") + error.what(); }
    return logged;
  }
};
}  // namespace

TEST_F(Scripts, HaveWhatTheyNeed) {
  ScriptHost::CreateInstance();
  modules = {
      {"tools", "local t = {} function t.Twice(x) return 2 * x end return t"}, {"again", "count = (count or 0) + 1"}};
  const struct {
    const char *text, *says;
  } scripts[] = {
      {"print(require('tools').Twice(21), require('tools') == require('tools'))", "42\ttrue\n"},
      {"require('again') require('again') print(count)", "1\n"},
      {"print(('a,b'):find(',', 1), ('x'):rep(3), ('%03d'):format(7))", "2\txxx\t007\n"},
      {"local t = {3, 1, 2} table.sort(t) table.insert(t, 4) print(table.concat(t, ' '), table.unpack(t, 1, 2))",
          "1 2 3 4\t1\t2\n"},
      {"local next = coroutine.wrap(function(a) local b = coroutine.yield(a + 1) return b * 2 end) print(next(1), "
       "next(5))",
          "2\t10\n"},
      {"print(load('return 1 + 1')())", "2\n"},
      {"print(CallManager('ScriptHost', 'Twice', 21))", "42\n"},
  };
  for (auto& [text, says] : scripts) EXPECT_EQ(Run(text), says) << text;
  Scene::Stop();
}

// A script always ends, stays within its memory limit, and can't read files. Attempts are logged.
TEST_F(Scripts, CannotGetOut) {
  modules["bytes"] = "\x1bLua";
  const char* forever[] = {
      "while true do end",
      "while true do pcall(function() while true do end end) end",
      "local co = coroutine.create(function() while true do end end) while true do coroutine.resume(co) end",
      "while true do coroutine.resume(coroutine.create(function() for i = 1, 99 do end end)) end",
      "coroutine.wrap(function() local x <close> = setmetatable({}, {__close = function() while true do end end}) "
      "while true do end end)()",
      "table.move({}, 1, math.maxinteger - 1, 2)",
      "string.rep('', math.maxinteger)",
      "local text = 'x' while true do text = text .. text end",
      "local all = {} while true do pcall(function() for i = 1, 1e9 do all[#all + 1] = {} end end) end",
      "local text = ('x'):rep(1 << 30)",
      "pcall(function() return ('x'):rep(1 << 22):rep(4) end) while true do end",
      "setmetatable(_G, {__index = function() while true do end end}) print(mainStart)",
  };
  for (const char* text : forever) {
    auto environment = New_();
    logged.clear();
    EXPECT_THROW(environment->DoString(text, "=script"), LuaException) << text;
    EXPECT_NE(logged.find("no script runs any more"), std::string::npos) << text;
    // No other script runs after it.
    EXPECT_THROW(environment->DoString("for i = 1, 1000 do end", "=next"), LuaException) << text;
    EXPECT_THROW(environment->GetAction("mainStart"), LuaException) << text;
  }
  const struct {
    const char *text, *says;
  } logs[] = {
      // logged even if the script ignores the error
      {"setmetatable({}, {__gc = function() while true do end end})", "no __gc"},
      {"load('\\27Lua')", "no bytecode"},
      {"require('bytes')", "binary chunk"},
      {"load('x = 1', 'x', 't', {})", "no environment"},
      {"require('../secret')", "\"../secret\""},
      {"require('/etc/passwd')", "\"/etc/passwd\""},
      {"require('ui.bundle|/etc/passwd')", "\"ui.bundle|/etc/passwd\""},
      {"('x'):rep(1 << 22):rep(4)", "too much memory"},
      {"('a'):rep(30):gsub('a*a*a*a*a*b', '')", "no patterns"},
      {"('a'):rep(30):find('a*a*a*a*a*b')", "no patterns"},
  };
  for (auto& [text, says] : logs)
    EXPECT_NE(Run("pcall(function() " + std::string(text) + " end)").find(says), std::string::npos)
        << text << ": " << logged;
  const struct {
    const char *text, *says;
  } refused[] = {
      {"table.concat(setmetatable({}, {__index = getmetatable, __metatable = ''}), '', 1, math.maxinteger)",
          "without a metatable"},
      {"io.open('/etc/passwd')", "io"},
      {"debug.getregistry()", "debug"},
  };
  for (auto& [text, says] : refused) EXPECT_NE(Run(text).find(says), std::string::npos) << text << ": " << logged;
}

// An error outside the script's own functions is logged like any other, and doesn't end the game.
TEST_F(Scripts, CannotEndTheGame) {
  EXPECT_EQ(Run("error(setmetatable({}, {__tostring = function() while true do end end}))"),
      "error: an error that is a table");
  auto environment = New_();
  environment->DoString("setmetatable(_G, {__index = function() error('nothing there') end})", "=script");
  EXPECT_FALSE(environment->GetAction("mainStart"));
}

TEST_F(Scripts, LieInFoldersAndBundles) {
  const std::string folder = testing::TempDir() + "/scripts";
  Files::Write(folder + "/b/main.lua", "print('here')");
  Ref<LuaFileUtils> files = LuaFileUtils::Instance();
  EXPECT_EQ(files->GetPackagePath(), ";");
  EXPECT_TRUE(files->AddSearchPath(LuaManager::ToPackagePath(folder + "/a"), false));
  EXPECT_TRUE(files->AddSearchPath(LuaManager::ToPackagePath(folder + "\\b"), false));
  EXPECT_FALSE(files->AddSearchPath(folder + "/b/?.lua", true));
  for (const char* name : {"main", "main.lua"}) EXPECT_EQ(files->FindFile(name), folder + "/b/main.lua");
  EXPECT_EQ(files->FindFile("other"), std::nullopt);
  EXPECT_EQ(files->FindFile(""), "");
  EXPECT_EQ(files->FindFile("/x/y"), "/x/y.lua");
  EXPECT_EQ(files->ReadFile("main"), "print('here')");
  std::string name = "ui.bundle|panels/login";
  EXPECT_EQ(LuaFileUtils::GetZipMapName(name) + " " + name, "ui panels/login");
  name = ".bundle|x";
  EXPECT_EQ(LuaFileUtils::GetZipMapName(name) + " " + name, "lua .bundle|x");
  files->Dispose();
  EXPECT_EQ(LuaFileUtils::Instance()->GetPackagePath(), ";");
}
