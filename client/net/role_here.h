#pragma once  // To keep something for each role, never by its name: ForEachRole<int> wanted_; on the device, for good: Preferences::SetInt(OfRole("bounty"), 1)
#include <map>

#include "base/text.h"
#include "net/net_object_manager.h"

// The number of the role that is in the world, which nobody else ever gets: names are changed, and given to others once
// a role has been deleted. So whatever is kept for a role goes by it. 0 on the way between scenes.
inline int64_t RoleHere() { return MainPlayer() ? MainPlayer()->GetProperty(prop::RGuid).GetInt64() : 0; }
// The name of a preference that each role has for itself.
inline std::string OfRole(const Variant& name) { return Format("{0}_{1}", {RoleHere(), name}); }

// As ForRole, but each role finds its own again, as long as the program runs.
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
