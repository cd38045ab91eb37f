#pragma once  // To keep something for the role that is in the world: ForRole<int> wanted_; on the device, for good: Preferences::SetInt(OfRole("bounty"), 1)
#include <map>

#include "base/text.h"
#include "net/net_object_manager.h"

// Its number, which nobody else ever gets: names are changed, and given to others once a role has been deleted. So
// whatever is kept for a role goes by it. 0 on the way between scenes.
inline int64_t RoleHere() { return MainPlayer() ? MainPlayer()->GetProperty("RGuid").GetInt64() : 0; }
// The name of a preference that each role has for itself.
inline std::string OfRole(const Variant& name) { return Format("{0}_{1}", {RoleHere(), name}); }

// A member of something that outlives a role, such as a manager. As soon as another role is in the world, it is as new.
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
    const int64_t role = RoleHere();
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

// The same where each role finds its own again, as long as the program runs.
template <class T>
class ForEachRole {
 public:
  T& operator*() const {
    if (const int64_t role = RoleHere()) role_ = role;
    return all_[role_];
  }
  T* operator->() const { return &**this; }

 private:
  mutable std::map<int64_t, T> all_;
  mutable int64_t role_ = 0;  // on the way between scenes, the last one
};
