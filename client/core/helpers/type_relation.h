#pragma once
#include "base/enum_names.h"
#include "base/registry.h"

// Lasting: the class that belongs to each value of an enumeration: the one that is registered under its name.
//
//   ENUM(ActivityKind, Daily = 1, Boss);
//   REGISTER_AS(BossActivity, "Boss");
//   TypeRelation::CreateInstance<Activity, ActivityKind>("Boss")
namespace TypeRelation {
template <class T, class E>
Ref<T> CreateInstance(std::string_view valueName) {  // none when nothing belongs to it
  return ValueOf<E>(valueName) ? MakeByName<T>(valueName) : nullptr;
}

// One of each, by the number of its value; none where nothing belongs to it.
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
