#pragma once  // To follow a record by its name, whatever changes in it: AnyChange
#include "net/net_object.h"

// Those of client/records are followed by their class instead, as Listen<Titles>(player, ...).
//
//   Listen(player, "RechargeRec", AnyChange({this, &RechargePanel::ShowProducts}));
inline NetObject::RecordCallback AnyChange(Callback<void()> changed) {
  const Ref<Object> owner = changed.Target();
  return {
      owner.get(), [changed](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) {
    changed();
  }};
}
