#pragma once
#include "base/registry.h"

// Returns an object of a class, to check what it is derived from. It is created once and not used otherwise. Safe on
// any thread.
Object& SampleOf(const ClassInfo& info);

template <class Base>
bool IsA(const ClassInfo* info) {
  return info && dynamic_cast<Base*>(&SampleOf(*info));
}
inline bool IsA(const ClassInfo* info, std::string_view base) {
  const ClassInfo* wanted = FindClass(base);
  return info && wanted && (info == wanted || wanted->IsA(SampleOf(*info)));
}
