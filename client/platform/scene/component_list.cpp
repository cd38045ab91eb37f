/*
 * Keeps components at fixed places and marks the shown ones in 64-bit words, so that a word of
 * hidden ones is skipped at once. Removing leaves a gap, which keeps other places valid until Pack
 * renumbers them.
 */
#include "platform/scene/component_list.h"

#include <bit>

void ComponentList::Add(Component& component) {
  component.place_ = int(all_.size());
  all_.push_back(&component);
  shown_.resize((all_.size() + 63) / 64);
}

void ComponentList::Remove(Component& component) {
  if (component.place_ < 0) return;
  Show(component, false);
  all_[size_t(component.place_)] = nullptr;
  ++gaps_;
}

void ComponentList::Show(Component& component, bool shown) {
  if (component.place_ < 0) return;
  const size_t place = size_t(component.place_);
  const uint64_t bit = uint64_t(1) << place % 64;
  if (shown) {
    shown_[place / 64] |= bit;
  } else {
    shown_[place / 64] &= ~bit;
  }
}

Component* ComponentList::Next(size_t& place) const {
  for (size_t word = place / 64; word < shown_.size(); ++word) {
    // Shifting right and back clears the bits before `place`: for 66, bits 0 and 1 of word 1.
    const uint64_t left = word == place / 64 ? shown_[word] >> place % 64 << place % 64 : shown_[word];
    if (!left) continue;
    place = word * 64 + size_t(std::countr_zero(left));
    return all_[place];
  }
  return nullptr;
}

void ComponentList::Pack() {
  // Packs only when more than half are gaps: 6 of 10, but not 5.
  if (gaps_ * 2 <= all_.size()) return;
  std::vector<Component*> before = std::exchange(all_, {});
  shown_.clear();
  gaps_ = 0;
  for (Component* component : before)
    if (component) {
      Add(*component);
      Show(*component, component->shown_);
    }
}
