#pragma once
#include "base/enum_names.h"
#include "base/registry.h"

// Lasting: finds the class for a value of an enumeration. The class must be registered under the value's name.
//
//   ENUM(ActivityKind, Daily = 1, Boss);
//   REGISTER_AS(BossActivity, "Boss");
//   TypeRelation::CreateInstance<Activity, ActivityKind>("Boss")
namespace TypeRelation {
template <class T, class E>
Ref<T> CreateInstance(std::string_view valueName) {  // none if the value has no class
  return ValueOf<E>(valueName) ? MakeByName<T>(valueName) : nullptr;
}

// Creates an object for each value, indexed by the value's number. None for values without a class.
template <class T, class E>
std::vector<Ref<T>> CreateInstances() {
  std::vector<Ref<T>> all;
  for (auto& [name, value] : NamesOf(E()).All()) {
    if (value < 0) continue;
    all.resize(std::max(all.size(), size_t(value) + 1));
    Guarded([&] { all[size_t(value)] = MakeByName<T>(name); });
  }
  return all;
}
}  // namespace TypeRelation
