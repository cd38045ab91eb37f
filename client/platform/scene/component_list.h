#pragma once
#include <cstdint>

#include "platform/scene/component.h"

// All components of the scene, in the order of their creation. A walk meets those that are shown alone:
// what rests on hidden panels costs nothing. The list may change in any way while somebody walks.
class ComponentList {
 public:
  void Add(Component& component);
  void Remove(Component& component);
  void Show(Component& component, bool shown);
  Component* Next(size_t& place) const;  // the first shown one from that place on, and its place; none at the end
  void Pack();  // closes the gaps that removed ones have left, when there are many; not during a walk

 private:
  std::vector<Component*> all_;   // none: a gap
  std::vector<uint64_t> shown_;   // a bit for each place
  size_t gaps_ = 0;
};
