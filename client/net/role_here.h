#pragma once  // To keep a value for each role: ForEachRole<int> wanted_; on disk: Preferences::SetInt(OfRole("x"), 1)
#include <map>

#include "base/text.h"
#include "net/net_object_manager.h"

// Returns the ID of the current role, or 0 between two scenes. Use it to store values for a role. Names can change, and
// new roles can reuse the names of deleted ones.
inline int64_t RoleHere() { return MainPlayer() ? MainPlayer()->GetProperty(prop::RGuid).GetInt64() : 0; }
// Returns the name of a preference that each role has for itself.
inline std::string OfRole(const Variant& name) { return Format("{0}_{1}", {RoleHere(), name}); }

// Like ForRole, but keeps the value of each role until the program ends.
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
  mutable int64_t role_ = 0;  // between two scenes, the last role
};
