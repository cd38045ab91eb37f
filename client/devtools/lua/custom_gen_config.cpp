/*
 * Lets Lua scripts call panels and managers of the game. A script passes a name, an operation and
 * arguments, which Call turns into Variants in one list. The host function appends its results to
 * that same list, and Call pushes just those back to Lua. C++ exceptions are caught here and
 * raised again as Lua errors.
 */
#include "devtools/lua/custom_gen_config.h"

#include <lua.hpp>

#include "core/managers.h"
#include "core/panels.h"

namespace {
Variant ValueAt(lua_State* state, int index) {
  switch (lua_type(state, index)) {
    case LUA_TNIL: return {};
    case LUA_TBOOLEAN: return bool(lua_toboolean(state, index));
    case LUA_TNUMBER: {
      const lua_Integer whole = lua_tointeger(state, index);
      if (!lua_isinteger(state, index)) return double(lua_tonumber(state, index));
      // Picks the narrowest type: 3 becomes an int, 5000000000 an int64_t, and 3.0 has already
      // left as a double.
      return whole == int(whole) ? Variant(int(whole)) : Variant(int64_t(whole));
    }
    case LUA_TSTRING: {
      size_t length = 0;
      const char* text = lua_tolstring(state, index, &length);
      return std::string(text, length);
    }
    default: throw std::invalid_argument(std::string("a ") + luaL_typename(state, index) + " is no argument");
  }
}
void Push(lua_State* state, const Variant& value) {
  switch (value.type()) {
    case VariantType::BOOL: return lua_pushboolean(state, value.GetBool());
    case VariantType::FLOAT:
    case VariantType::DOUBLE: return lua_pushnumber(state, value.GetDouble());
    case VariantType::STRING: lua_pushstring(state, value.ToString().c_str()); return;
    case VariantType::NONE:
    case VariantType::OBJECT:
    case VariantType::POINT: return lua_pushnil(state);
    // Reached by the types not named above, which are passed as whole numbers.
    default: return lua_pushinteger(state, value.GetInt64());
  }
}

using Host = bool (*)(std::string_view whose, std::string_view operation, const PooledList& args);
template <Host call>
int Call(lua_State* state) {
  const std::string whose = luaL_checkstring(state, 1), operation = luaL_checkstring(state, 2);
  std::string error;
  PooledList args;
  try {
    for (int i = 3; i <= lua_gettop(state); ++i) args->Add(ValueAt(state, i));
    // Marks where the arguments end. With two given and three in the list afterwards, one result
    // is pushed, and 1 is returned to tell Lua so.
    const int given = args->Count();
    if (!call(whose, operation, args)) return 0;
    luaL_checkstack(state, args->Count(), "results");
    for (int i = given; i < args->Count(); ++i) Push(state, args->GetVariant(i));
    return args->Count() - given;
  } catch (const std::exception& thrown) { error = thrown.what(); }
  // luaL_error doesn't return, so it is called after the catch block has ended, with a copy of the
  // message. The "%s" keeps percent signs in the message from being read as formats.
  return luaL_error(state, "%s", error.c_str());
}
}  // namespace

const CustomGenConfig::Function CustomGenConfig::LuaCallHost[] = {
    {"CallPanel", Call<CallPanel>}, {"CallManager", Call<CallManager>}};
