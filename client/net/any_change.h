#pragma once  // To follow several records alike, whatever changes in them: AnyChange
#include "net/net_object.h"

// One is followed by its class instead, as Listen<Titles>(player, ...).
//
//   for (const char* record : {Titles::Record, Fashions::Record})
//     Listen(player, record, AnyChange({this, &LooksPanel::ShowAll}));
inline NetObject::RecordCallback AnyChange(Callback<void()> changed) {
  const Ref<Object> owner = changed.Target();
  return {
      owner.get(), [changed](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) {
    changed();
  }};
}
