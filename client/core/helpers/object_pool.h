#pragma once
#include <algorithm>
#include <vector>

#include "base/object.h"

// Lasting: keeps objects for reuse. Their class needs Reset(), which makes an object like new.
template <class T>
class ObjectPool {
 public:
  explicit ObjectPool(int size = 10) { SetPoolSize(size); }

  int PoolSize() const { return size_; }
  void SetPoolSize(int size) {  // the most objects kept, at least 1
    size_ = std::max(size, 1);
    if (int(idle_.size()) > size_) idle_.resize(size_);
  }
  Ref<T> Fetch() {  // returns the latest released object, or a new one
    if (idle_.empty()) return New<T>();
    Ref<T> object = std::move(idle_.back());
    idle_.pop_back();
    return object;
  }
  void Put(Ref<T> object) {
    object->Reset();
    if (int(idle_.size()) < size_) idle_.push_back(std::move(object));
  }
  void Clear() { idle_.clear(); }

 private:
  int size_;
  std::vector<Ref<T>> idle_;
};
