#pragma once  // To keep a value only for the current role: ForRole<int> wanted_
#include "net/net_object_manager.h"

// A value in a manager, or in another object that outlives a role. When another role enters the world, the value is
// reset.
//
//   ForRole<int> wanted_;                                  // wanted_ = 921;
//   if (const int link = std::exchange(wanted_, 0)) ...
//   ForRole<std::string> name_{"nobody"};                  // name_->empty(), *name_
template <class T>
class ForRole {
 public:
  ForRole(T fresh = T()) : fresh_(std::move(fresh)), value_(fresh_) {}
  ForRole& operator=(T value) {
    **this = std::move(value);
    return *this;
  }
  T& operator*() const {
    Ref<NetObject> player = MainPlayer();
    const int64_t role = player ? player->GetProperty(prop::RGuid).GetInt64() : 0;  // 0 between two scenes
    if (role != 0 && std::exchange(role_, role) != role) value_ = fresh_;
    return value_;
  }
  T* operator->() const { return &**this; }
  operator T&() const { return **this; }

 private:
  T fresh_;
  mutable T value_;
  mutable int64_t role_ = 0;
};
