#pragma once  // To let others call your panel by its name: OPERATION(ShowGift)
#include <tuple>

#include "base/registry.h"
#include "base/variant.h"

// A method that other code can call by its name, so that rooms needn't include each other's headers. Arguments are
// converted to the types of the parameters. A missing argument is 0, "" or none. The result is added to the caller's
// list.
//
//   class MarryScenePanel : public UIBase {
//     // for others: CallPanel("MarryScenePanel", "TrueMoveToNpc", {npc, name})
//     OPERATION(TrueMoveToNpc);
//     void TrueMoveToNpc(int npc, const std::string& name);
//     OPERATION(ShowAll);
//     void ShowAll(QuickVarList& args);                      // the whole list; preferred among several of that name
//   };
//
// Buttons of sheets call handlers, see HANDLER. A method may be both.
#define OPERATION(name)                                       \
  [[maybe_unused]] bool name##Operation = Members::listing && \
      Members::listing->AddOperation(this, #name, CallByName(&std::remove_reference_t<decltype(*this)>::name, 0))

// Calls an operation by name. If the object doesn't have it, the log says so once.
bool CallOperation(Ref<Object> object, std::string_view name, QuickVarList& args);

template <class T>
T ArgumentAs(const Variant& value) {
  if constexpr (std::is_same_v<T, Variant>) return value;
  else if constexpr (std::is_same_v<T, std::string>) return value.ToString();
  else if constexpr (std::is_same_v<T, MivoPoint>) return value.GetPoint();
  else if constexpr (std::is_same_v<T, bool>) return value.GetBool();
  else if constexpr (std::is_floating_point_v<T>) return T(value.GetDouble());
  else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) return T(value.GetInt64());
  else return value.GetNull().template As<std::remove_pointer_t<decltype(T().get())>>();
}

// The first values of a list, converted to these types: auto [who, count] = ArgumentsAs<Ref<BaseEntity>, int>(args).
// Missing values are 0, "" or none.
template <class... T>
std::tuple<T...> ArgumentsAs(const QuickVarList& args) {
  return [&]<size_t... i>(std::index_sequence<i...>) {
    return std::tuple<T...>{ArgumentAs<T>(args.GetVariant(int(i)))...};
  }(std::index_sequence_for<T...>());
}

template <class... Args, class Method>
NamedOperation::Call CallWith(Method method) {
  return [method](Object& object, QuickVarList& args) {
    auto call = [&]<size_t... i>(std::index_sequence<i...>) {
      return method(object, ArgumentAs<std::decay_t<Args>>(args.GetVariant(int(i)))...);
    };
    using Result = decltype(call(std::index_sequence_for<Args...>()));
    if constexpr (std::is_void_v<Result>) call(std::index_sequence_for<Args...>());
    else args.Add(Variant(call(std::index_sequence_for<Args...>())));
  };
}
template <class C, class R, class... Args>
NamedOperation::Call CallByName(R (C::*method)(Args...), long) {
  return CallWith<Args...>([method](Object& object, auto&&... args) {
    return (dynamic_cast<C&>(object).*method)(std::forward<decltype(args)>(args)...);
  });
}
template <class C, class R, class... Args>
NamedOperation::Call CallByName(R (C::*method)(Args...) const, long) {
  return CallWith<Args...>([method](Object& object, auto&&... args) {
    return (dynamic_cast<C&>(object).*method)(std::forward<decltype(args)>(args)...);
  });
}
template <class R, class... Args>
NamedOperation::Call CallByName(R (*function)(Args...), long) {
  return CallWith<Args...>(
      [function](Object&, auto&&... args) { return function(std::forward<decltype(args)>(args)...); });
}
template <class C>
NamedOperation::Call CallByName(void (C::*method)(QuickVarList&), int) {
  return [method](Object& object, QuickVarList& args) { (dynamic_cast<C&>(object).*method)(args); };
}
