#pragma once
#include <deque>

#include "base/object.h"

// Keeps unused objects for reuse, such as sounds with their clip or effects with their model. A full pool drops its
// oldest object for a new one.
template <class T>
class IdlePool {
 public:
  explicit IdlePool(size_t size) : size_(size) {}

  void Put(Ref<T> idle) {
    idle_.push_back(std::move(idle));
    if (idle_.size() > size_) idle_.pop_front();
  }
  template <class Fits>
  Ref<T> Take(Fits fits) {  // returns the oldest object that fits, or none
    for (auto it = idle_.begin(); it != idle_.end(); ++it) {
      if (!fits(**it)) continue;
      Ref<T> taken = std::move(*it);
      idle_.erase(it);
      return taken;
    }
    return nullptr;
  }
  void Clear() { idle_.clear(); }
  int Count() const { return int(idle_.size()); }

 private:
  size_t size_;
  std::deque<Ref<T>> idle_;  // the oldest first
};
