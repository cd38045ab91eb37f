#pragma once  // To see through what stands in the way: MakeThin
#include "platform/draw/renderer.h"

// From 0, solid, to 1: nothing is left of it.
inline void MakeThin(Renderer& renderer, float share) {
  static const ValueName name = "_Thin";
  if (renderer.GetValues().GetFloat(name) == share) return;
  ShaderValues values = renderer.GetValues();
  std::erase_if(values.entries, [](auto& entry) { return entry.name == name; });
  if (share > 0) values.SetFloat(name, share);
  renderer.SetValues(std::move(values));
}
