/*
 * Turns an ordinary function or component method into a command that takes a list of texts.
 * Describe records the parameter types and wraps the call in a closure. When that closure runs,
 * CallWith turns each text into its parameter type through FromText, fills gaps from the defaults,
 * and returns the result as text. A text that doesn't fit ends as a JumpCommandException, which
 * lets JumpCommand::Execute try another function with the same name. CONSOLE_COMMAND starts this
 * by handing a deferred Describe to JumpCommand::Mark.
 */
#pragma once
#include <charconv>

#include "base/enum_names.h"
#include "devtools/console/jump_command.h"

// Converts the texts of a line to the parameters of a function, and makes a function a command.
namespace CommandText {
struct Unfit {};  // thrown if a text doesn't fit the type

// Gives void for an ordinary type and T for a Ref<T> to a component, so isComponent can tell the
// two apart.
template <class T>
struct ComponentOf {
  using Type = void;
};
template <class T>
  requires std::derived_from<T, Component>
struct ComponentOf<Ref<T>> {
  using Type = T;
};
template <class T>
constexpr bool isComponent = !std::is_void_v<typename ComponentOf<T>::Type>;
template <class T>
constexpr int numbers = 0;  // how many numbers a type consists of
template <>
inline constexpr int numbers<Vec2> = 2;
template <>
inline constexpr int numbers<Vec3> = 3;
template <>
inline constexpr int numbers<Vec4> = 4;

// The order of the tests matters: bool is also an integral type, so it must be caught before the
// sizes are computed. An int of four bytes gives "Int32", and a Vec3 gives "Vector3".
template <class T>
std::string TypeName() {
  if constexpr (isComponent<T>) return std::string(FindClass(typeid(typename ComponentOf<T>::Type))->name);
  else if constexpr (std::is_same_v<T, std::string>) return "String";
  else if constexpr (std::is_same_v<T, bool>) return "Boolean";
  else if constexpr (std::is_integral_v<T>) return "Int" + std::to_string(sizeof(T) * 8);
  else if constexpr (std::is_floating_point_v<T>) return sizeof(T) == 4 ? "Single" : "Double";
  else if constexpr (numbers<T> > 0) return "Vector" + std::to_string(numbers<T>);
  else return "Enum";
}

template <class T>
T Convert(const std::string& text) {
  if constexpr (std::is_same_v<T, std::string>) {
    return text;
  } else if constexpr (std::is_same_v<T, bool>) {
    if (text != "true" && text != "True" && text != "false" && text != "False") throw Unfit();
    // Only four spellings get this far, and of these just "true" and "True" end in "rue".
    return text.ends_with("rue");
  } else if constexpr (std::is_enum_v<T>) {
    if (auto value = ValueOf<T>(text)) return *value;
    throw Unfit();
  } else if constexpr (numbers<T> > 0) {
    const auto parts = JumpCommand::Cut(text, ',');
    // Extra parts are ignored: for a Vec2, "1,2,3" gives 1 and 2, while "1" is rejected. A part
    // that is no number throws Unfit from the inner Convert.
    if (parts.size() < size_t(numbers<T>)) throw Unfit();
    T value(0);
    for (int i = 0; i < numbers<T>; ++i) value[i] = Convert<float>(parts[size_t(i)]);
    return value;
  } else {
    T value{};
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, value);
    // The whole text must be used up. "12a" stops at the "a" and is rejected, as are an empty text
    // and a number too large for T.
    if (error != std::errc() || stop != end) throw Unfit();
    return value;
  }
}
template <class T>
T FromText(const std::string& text) {
  if constexpr (isComponent<T>) {
    using C = typename ComponentOf<T>::Type;
    // For a component the text is the path of a node, not a value, so this branch doesn't go
    // through Convert and its Unfit.
    return JumpCommand::FindComponent(text, *FindClass(typeid(C))).template As<C>();
  } else {
    try {
      return Convert<T>(text);
    } catch (const Unfit&) {
      // Execute catches only JumpCommandException, so Unfit must not leave this function.
      throw JumpCommandException("Can not invoke constructor of type " + TypeName<T>() + " by " + text);
    }
  }
}

// Calls `run` with the arguments of a line. `defaults` are for the last parameters.
template <class... P, class Run, class... D>
std::string CallWith(const std::string& name, const std::vector<std::string>& arguments, const Run& run,
    const std::tuple<D...>& defaults) {
  // Yields the value of parameter i: the typed text if there is one, else its default. With three
  // parameters and one default, withoutDefault is 2, so parameter 2 takes default 0, and a missing
  // parameter 1 throws "#1", counted from 0. Texts beyond the last parameter are ignored.
  auto value = [&]<size_t i>(std::integral_constant<size_t, i>) {
    using T = std::tuple_element_t<i, std::tuple<P...>>;
    constexpr size_t withoutDefault = sizeof...(P) - sizeof...(D);
    if (i < arguments.size()) return FromText<T>(arguments[i]);
    if constexpr (i >= withoutDefault) return T(std::get<i - withoutDefault>(defaults));
    else throw JumpCommandException("Missing argument '#" + std::to_string(i) + "' when call method " + name);
  };
  return [&]<size_t... i>(std::index_sequence<i...>) -> std::string {
    // The braces make the conversions run from left to right, and all of them finish before `run`
    // is called. A bad argument therefore has no effect in the game before the next function is
    // tried.
    std::tuple<P...> values{value(std::integral_constant<size_t, i>())...};
    if constexpr (std::is_void_v<decltype(std::apply(run, values))>) {
      std::apply(run, values);
      return "No return value";
    } else return Variant(std::apply(run, values)).ToString();
  }(std::index_sequence_for<P...>());
}

// For a plain function. The closure keeps its own copies of the name and the defaults, since it
// outlives this call. Decaying the types lets a `const std::string&` parameter be held as a
// std::string.
template <class R, class... P, class... D>
JumpCommandObject::Function Describe(const std::string& name, R (*function)(P...), D... defaults) {
  return {name, nullptr, {TypeName<std::decay_t<P>>()...}, [=](const std::vector<std::string>& arguments, Component*) {
    return CallWith<std::decay_t<P>...>(name, arguments, function, std::tuple(defaults...));
  }};
}
template <class R, class C, class... P, class... D>
JumpCommandObject::Function Describe(const std::string& name, R (C::*method)(P...), D... defaults) {
  return {name, &typeid(C), {TypeName<std::decay_t<P>>()...},
      [=](const std::vector<std::string>& arguments, Component* target) {
    // The target must not be null here, which JumpCommandObject::Call checks first. The cast
    // throws std::bad_cast if the target isn't a C.
    auto call = [&](const std::decay_t<P>&... values) { return (dynamic_cast<C&>(*target).*method)(values...); };
    return CallWith<std::decay_t<P>...>(name, arguments, call, std::tuple(defaults...));
  }};
}
}  // namespace CommandText

// CONSOLE_COMMAND(OpenGameUI, {.commandName = "openui", .help = "open ui"}, defaults for its last parameters...);
// The names of types are read when the game runs, because components are registered by then.
#define CONSOLE_COMMAND(function, ...) CONSOLE_COMMAND_AT(function, __COUNTER__, __VA_ARGS__)
// This extra step lets __COUNTER__ expand to a number before ## joins it to `command`. Joined
// directly, the variables would all be called command__COUNTER__ and clash within a file.
#define CONSOLE_COMMAND_AT(function, count, ...) CONSOLE_COMMAND_NAMED(function, count, __VA_ARGS__)
#define CONSOLE_COMMAND_NAMED(function, count, ...) \
  static const bool command##count = CommandText::Mark(#function, &function, __VA_ARGS__)
namespace CommandText {
// Keeps only what follows the last colon: "JumpCommand::OutputAllCommnd" becomes
// "OutputAllCommnd". Without a colon, rfind gives npos, and npos + 1 wraps to 0, so nothing is
// erased.
template <class F, class... D>
bool Mark(std::string name, F function, const CommandItem& item, D... defaults) {
  name.erase(0, name.rfind(':') + 1);
  return JumpCommand::Mark(item, [=] { return Describe(name, function, defaults...); });
}
}  // namespace CommandText
