#pragma once
#include "base/registry.h"

// One instance of a class, kept for the whole run and never used: to see what it is derived from. Any thread.
Object& SampleOf(const ClassInfo& info);

template <class Base>
bool IsA(const ClassInfo* info) {
  return info && dynamic_cast<Base*>(&SampleOf(*info));
}
inline bool IsA(const ClassInfo* info, std::string_view base) {
  const ClassInfo* wanted = FindClass(base);
  return info && wanted && (info == wanted || wanted->IsA(SampleOf(*info)));
}
