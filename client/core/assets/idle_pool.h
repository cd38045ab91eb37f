#pragma once
#include <deque>

#include "base/object.h"

// Things that have served and may serve again: sounds with their clip, effects with their model. A
// full pool gives up its oldest for a new one. What they hold goes with their last reference.
template <class T>
class IdlePool {
 public:
  explicit IdlePool(size_t size) : size_(size) {}

  void Put(Ref<T> idle) {
    idle_.push_back(std::move(idle));
    if (idle_.size() > size_) idle_.pop_front();
  }
  template <class Fits>
  Ref<T> Take(Fits fits) {  // the oldest that fits; none without one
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
