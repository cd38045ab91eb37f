#pragma once
#include <cstdint>

#include "platform/scene/component.h"

// All components of the scene, in the order of creation. Iterating skips hidden ones, so hidden panels cost nothing.
// The list may change while code iterates over it.
class ComponentList {
 public:
  void Add(Component& component);
  void Remove(Component& component);
  void Show(Component& component, bool shown);
  // Returns the first shown component from `place` on and sets `place` to it; none at the end.
  Component* Next(size_t& place) const;
  void Pack();  // removes gaps if there are many; not allowed while iterating

 private:
  std::vector<Component*> all_;  // none marks a gap
  std::vector<uint64_t> shown_;  // one bit for each place
  size_t gaps_ = 0;
};
