/*
 * Runs Lua scripts in a state of their own and stops them for good once they exceed a limit. The
 * constructor creates the state with Allocate, which counts its bytes, fills it through Open, and
 * only then sets the hook that counts steps. Call is the way into scripts and restarts the count
 * and the time. While they run, the hook and the wrappers of slow library functions add steps
 * through Charge. Exceeding a limit sets isSpent_, which nothing resets, and then DoString,
 * GetAction and its actions throw.
 */
#include "devtools/lua/lua_environment.h"

#include <algorithm>
#include <array>
#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <lua.hpp>

#include "base/log.h"
#include "devtools/lua/custom_gen_config.h"

namespace {
// With the default limit of 20,000,000 steps, 200,000 checks pass and the next one stops the
// script, unless slow functions have added steps too.
constexpr int Period = 100;  // steps between two checks of the limits

double Now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// Can call the script's own __tostring and fail, so it must run inside a protected call. The text
// is copied before the pop, because the collector may free it afterwards.
std::string TextAt(lua_State* state, int index) {
  size_t length = 0;
  const char* text = luaL_tolstring(state, index, &length);
  std::string copy(text, length);
  lua_pop(state, 1);
  return copy;
}
// Removes the error from the stack and returns its text. Doesn't convert other values, because that could fail again,
// and nothing would catch it.
std::string TakeError(lua_State* state) {
  const std::string error = lua_type(state, -1) == LUA_TSTRING
      ? lua_tostring(state, -1)
      : std::string("an error that is a ") + luaL_typename(state, -1);
  lua_pop(state, 1);
  return error;
}
}  // namespace

// The functions that scripts can use. The runtime throws its errors as exceptions, so destructors run.
struct LuaSandbox {
  static LuaEnvironment& Of(lua_State* state) { return **static_cast<LuaEnvironment**>(lua_getextraspace(state)); }
  static void Look(lua_State* state, lua_Debug*) { Of(state).Charge(state, Period); }

  static void* Allocate(void* owner, void* block, size_t before, size_t size) {
    auto& own = *static_cast<LuaEnvironment*>(owner);
    // For a new block, Lua passes the kind of object in `before` and not a size, so it mustn't be
    // subtracted.
    const size_t had = block ? before : 0;
    if (size == 0) {
      own.memory_ -= had;
      std::free(block);
      return nullptr;
    }
    if (size > had && own.memory_ + size - had > own.limits_.memory) {  // the script gets one chance to free memory
      // Lua answers a refusal by collecting garbage and asking for the same size again. A second
      // refusal of that size, with no growth in between, shows that this didn't help.
      if (own.refused_ == size && !std::exchange(own.isSpent_, true))
        LogError("A script has taken too much memory; no script runs any more.");
      own.refused_ = size;
      return nullptr;
    }
    void* place = std::realloc(block, size);
    // The difference wraps around when a block shrinks, and the sum wraps back: from 100 to 40
    // bytes, memory_ falls by 60.
    if (place) own.memory_ += size - had;
    if (place && size > had) own.refused_ = 0;
    return place;
  }

  // Rejects a call that no honest script needs. Logs it too, because the script may catch the error.
  static int Refuse(lua_State* state, const std::string& what) {
    LogWarning("A script was refused: " + what);
    return luaL_error(state, "%s", what.c_str());
  }

  // Handles errors outside of any call, which would otherwise end the game.
  static int Panic(lua_State* state) {
    // GetAction can cause such an error, because it pushes the name outside of lua_pcall and may
    // run out of memory. The state can't be relied on afterwards, so nothing may run in it.
    Of(state).isSpent_ = true;
    throw LuaException(TakeError(state));
  }

  static int Print(lua_State* state) {
    std::string line;
    for (int i = 1; i <= lua_gettop(state); ++i) line += (i > 1 ? "\t" : "") + TextAt(state, i);
    LogInfo(line);
    return 0;
  }

  // Loads a script from text, never from bytecode. It shares the global variables.
  static int Load(lua_State* state) {
    if (lua_type(state, 1) != LUA_TSTRING) return Refuse(state, "load takes a text");
    if (!lua_isnone(state, 4)) return Refuse(state, "load takes no environment");
    size_t length = 0;
    const char* text = lua_tolstring(state, 1, &length);
    // Compiling runs no steps of the script, so each byte of the text costs one step here.
    Of(state).Charge(state, int64_t(length));
    if (length > 0 && *text == LUA_SIGNATURE[0]) return Refuse(state, "load takes no bytecode");
    if (luaL_loadbufferx(state, text, length, luaL_optstring(state, 2, "load"), "t") == LUA_OK) return 1;
    luaL_pushfail(state);
    lua_insert(state, -2);
    return 2;
  }

  // Returns true if the name leads out of the script folder. It may begin with the name of a bundle and "|".
  static bool LeadsOut(const std::string& name) {
    // The added "|" makes the start of a plain name look like the start after a bundle, so one
    // search covers both: "/a" becomes "|/a", and "ui.bundle|/a" contains "|/" already.
    const std::string path = "|" + name;
    return name.empty() || std::ranges::any_of(std::array{"..", ":", "|/", "|\\"}, [&](const char* part) {
      return path.find(part) != path.npos;
    });
  }
  static int Require(lua_State* state) {
    const std::string name = luaL_checkstring(state, 1);
    luaL_getsubtable(state, LUA_REGISTRYINDEX, "scripts");
    if (lua_getfield(state, -1, name.c_str()) != LUA_TNIL) return 1;
    if (LeadsOut(name)) return Refuse(state, "require takes no \"" + name + "\"");
    const std::optional<std::string> text = Of(state).read_(name);
    if (!text) return luaL_error(state, "module '%s' not found", name.c_str());
    if (luaL_loadbufferx(state, text->data(), text->size(), ("@" + name).c_str(), "t") != LUA_OK) {
      LogWarning("A script was refused: " + TextAt(state, -1));
      return lua_error(state);
    }
    lua_pushboolean(state, true);  // marks it as loading, for scripts that require each other
    lua_setfield(state, 2, name.c_str());
    lua_pushvalue(state, 1);
    lua_call(state, 1, 1);
    // A script that returns nothing is stored as true, because a stored nil would make the next
    // call load it again.
    if (lua_isnil(state, -1)) lua_pushboolean(state, true);
    lua_pushvalue(state, -1);
    lua_setfield(state, 2, name.c_str());
    return 1;
  }

  static int SetMetatable(lua_State* state) {
    luaL_checktype(state, 1, LUA_TTABLE);
    if (!lua_isnil(state, 2)) luaL_checktype(state, 2, LUA_TTABLE);
    if (luaL_getmetafield(state, 1, "__metatable") != LUA_TNIL)
      return luaL_error(state, "cannot change a protected metatable");
    lua_settop(state, 2);
    if (lua_istable(state, 2)) {
      lua_pushliteral(state, "__gc");
      // Raw access runs no functions of the script. Checking here is enough, because Lua looks for
      // __gc when the metatable is set, and adding it later has no effect.
      if (lua_rawget(state, 2) != LUA_TNIL) return Refuse(state, "setmetatable takes no __gc");
      lua_settop(state, 2);
    }
    lua_setmetatable(state, 1);
    return 1;
  }

  // ---- slow functions of the runtime: they add to the step count first, because they run without steps of the script

  static int CallOriginal(lua_State* state) {
    const int arguments = lua_gettop(state);
    lua_pushvalue(state, lua_upvalueindex(1));
    lua_insert(state, 1);
    lua_call(state, arguments, LUA_MULTRET);
    return lua_gettop(state);
  }
  static int WithTable(lua_State* state) {
    int64_t size = 1;
    for (int i = 1; i <= lua_gettop(state); ++i) {
      if (!lua_istable(state, i)) continue;
      // With a metatable, the library would go by its __len and __index, and a charge by
      // lua_rawlen could miss the real work.
      if (lua_getmetatable(state, i)) return luaL_error(state, "a table without a metatable is wanted");
      size += int64_t(lua_rawlen(state, i));
    }
    Of(state).Charge(state, size / 16);
    return CallOriginal(state);
  }
  static int Move(lua_State* state) {
    const lua_Integer from = luaL_checkinteger(state, 2), to = luaL_checkinteger(state, 3);
    // Unsigned subtraction can't overflow, and dividing before the conversion makes the result
    // fit: even a difference of 2^64 - 1 gives less than 2^60. Moving 1 to 161 costs 10 steps.
    if (to >= from) Of(state).Charge(state, int64_t((uint64_t(to) - uint64_t(from)) / 16));
    return WithTable(state);
  }
  static int Repeat(lua_State* state) {
    // Charges the count and not the length of the result, because the memory limit wouldn't stop
    // an empty text from being repeated. 1,600 repetitions cost 100 steps.
    Of(state).Charge(state, std::max<lua_Integer>(0, luaL_checkinteger(state, 2)) / 16);
    return CallOriginal(state);
  }
  static int NewCoroutine(lua_State* state) {  // it may run some steps before the next check
    Of(state).Charge(state, Period);
    return CallOriginal(state);
  }
  static int RefusePattern(lua_State* state) { return Refuse(state, "there are no patterns of texts here"); }
  static int FindPlain(lua_State* state) {
    size_t length = 0, wanted = 0;
    const char *text = luaL_checklstring(state, 1, &length), *what = luaL_checklstring(state, 2, &wanted);
    lua_Integer from = luaL_optinteger(state, 3, 1);
    if (!lua_toboolean(state, 4) &&
        std::string_view(what, wanted).find_first_of("^$*+?.([%-") != std::string_view::npos)
      return RefusePattern(state);
    // A negative start counts from the end: find("hello", "lo", -2) gives from = 5 - 2 + 1 = 4 and
    // start = 3, and returns 4 and 5.
    if (from < 0) from = std::max<lua_Integer>(1, lua_Integer(length) + from + 1);
    const size_t start = size_t(std::max<lua_Integer>(1, from) - 1),
                 at = std::string_view(text, length).find({what, wanted}, start);
    if (at == std::string_view::npos) {
      luaL_pushfail(state);
      return 1;
    }
    lua_pushinteger(state, lua_Integer(at) + 1);
    lua_pushinteger(state, lua_Integer(at + wanted));
    return 2;
  }

  // ---- the environment

  // Replaces it in the table on top of the stack.
  static void Replace(lua_State* state, const char* name, lua_CFunction function) {
    lua_getfield(state, -1, name);
    // The old function becomes the upvalue that CallOriginal calls, so `name` must still be in the
    // table at this point.
    lua_pushcclosure(state, function, 1);
    lua_setfield(state, -2, name);
  }
  static void Without(lua_State* state, std::initializer_list<const char*> names) {
    for (const char* name : names) {
      lua_pushnil(state);
      lua_setfield(state, -2, name);
    }
  }
  // Runs inside Call, because its steps can run out of memory. Each luaL_requiref leaves its
  // library on top of the stack, and the calls of Replace and Without after it change that table.
  // The debug library isn't opened; its sethook could remove the hook that counts steps.
  static int Open(lua_State* state) {
    luaL_requiref(state, LUA_GNAME, luaopen_base, true);
    Without(state, {"dofile", "loadfile", "collectgarbage", "warn"});
    const luaL_Reg own[] = {
        {"print", Print}, {"load", Load}, {"require", Require}, {"setmetatable", SetMetatable}, {nullptr, nullptr}};
    luaL_setfuncs(state, own, 0);
    for (auto& [name, function] : CustomGenConfig::LuaCallHost) lua_register(state, name, function);

    luaL_requiref(state, LUA_TABLIBNAME, luaopen_table, true);
    for (const char* name : {"concat", "insert", "remove", "sort", "unpack"}) Replace(state, name, WithTable);
    Replace(state, "move", Move);
    luaL_requiref(state, LUA_STRLIBNAME, luaopen_string, true);
    Without(state, {"dump", "pack", "unpack", "packsize"});
    for (const char* name : {"match", "gmatch", "gsub"}) {
      lua_pushcfunction(state, RefusePattern);
      lua_setfield(state, -2, name);
    }
    // Texts find their methods in this same table, so `text:rep(5)` goes through Repeat too.
    Replace(state, "rep", Repeat);
    lua_pushcfunction(state, FindPlain);
    lua_setfield(state, -2, "find");
    luaL_requiref(state, LUA_COLIBNAME, luaopen_coroutine, true);
    Replace(state, "create", NewCoroutine);
    Without(state, {"close", "wrap"});  // these would run the end of a stopped coroutine without checking the limits
    luaL_requiref(state, LUA_MATHLIBNAME, luaopen_math, true);
    luaL_requiref(state, LUA_UTF8LIBNAME, luaopen_utf8, true);
    lua_settop(state, 0);
    return 0;
  }
};

LuaEnvironment::LuaEnvironment(Reader read, Limits limits) : read_(std::move(read)), limits_(limits) {
  // This calls Allocate already, so limits_ and memory_ must have their values by now.
  state_ = lua_newstate(LuaSandbox::Allocate, this);
  if (!state_) throw LuaException("there is no memory for scripts");
  *static_cast<LuaEnvironment**>(lua_getextraspace(state_)) = this;  // coroutines inherit it
  lua_atpanic(state_, LuaSandbox::Panic);
  lua_pushcfunction(state_, LuaSandbox::Open);
  Call(0);
  // Coroutines created from now on take over the hook, each with a count of its own. That is why
  // NewCoroutine charges a whole period.
  lua_sethook(state_, LuaSandbox::Look, LUA_MASKCOUNT, Period);
  DoString(
      "function coroutine.wrap(f)\n"
      "  local create, resume = coroutine.create(f), coroutine.resume\n"
      "  local function check(well, ...) if well then return ... end error((...), 0) end\n"
      "  return function(...) return check(resume(create, ...)) end\n"
      "end",
      "coroutine.wrap");
}
LuaEnvironment::~LuaEnvironment() { lua_close(state_); }

void LuaEnvironment::Charge(lua_State* state, int64_t steps) {
  steps_ += steps;
  if (!isSpent_ && steps_ <= limits_.steps && Now() <= end_) return;
  if (!std::exchange(isSpent_, true)) LogError("A script has taken too many steps; no script runs any more.");
  // Scripts can catch the error below with pcall. With a count of 1, Look runs again at the next
  // step of `state`, and the error comes back.
  lua_sethook(state, LuaSandbox::Look, LUA_MASKCOUNT, 1);
  luaL_error(state, "no script runs any more");
}

// Takes the function and its arguments from the stack and leaves nothing there. It doesn't look at
// isSpent_, so DoString and the actions check that first.
void LuaEnvironment::Call(int arguments) {
  steps_ = 0;
  end_ = Now() + limits_.seconds;
  if (lua_pcall(state_, arguments, 0, 0) != LUA_OK) throw LuaException(TakeError(state_));
}
void LuaEnvironment::DoString(const std::string& text, const std::string& chunkName) {
  if (isSpent_) throw LuaException("no script runs any more");
  if (luaL_loadbufferx(state_, text.data(), text.size(), chunkName.c_str(), "t") == LUA_OK) return Call(0);
  throw LuaException(TakeError(state_));
}
std::function<void()> LuaEnvironment::GetAction(const std::string& global) {
  if (isSpent_) throw LuaException("no script runs any more");
  lua_pushglobaltable(state_);
  lua_pushstring(state_, global.c_str());
  // raw access, because the script may have given the table functions that fail
  const bool isThere = lua_rawget(state_, -2) == LUA_TFUNCTION;
  lua_remove(state_, -2);
  if (!isThere) return lua_pop(state_, 1), nullptr;
  // luaL_ref takes the function off the stack and keeps it from being collected. The action calls
  // the function found now, even if the script changes the global later, and its Ref keeps the
  // environment alive.
  return [own = Ref<LuaEnvironment>(this), function = luaL_ref(state_, LUA_REGISTRYINDEX)] {
    if (own->isSpent_) throw LuaException("no script runs any more");
    lua_rawgeti(own->state_, LUA_REGISTRYINDEX, function);
    own->Call(0);
  };
}
void LuaEnvironment::Tick() {
  if (!isSpent_) lua_gc(state_, LUA_GCSTEP, 0);
}
