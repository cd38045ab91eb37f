#pragma once  // To iterate over the items in the bag or another container: ThingsIn
#include <functional>

#include "net/net_object_manager.h"

// Returns the items in these containers, ordered by place. `fits` selects items. Missing containers count as empty.
//
//   for (auto& thing : ThingsIn(VIEW_ID_EQUIP_BAG)) ...
using FitsThing = std::function<bool(const Ref<NetObject>& thing)>;
inline std::vector<Ref<NetObject>> ThingsIn(std::initializer_list<E_VIEW_ID_DEF> views, const FitsThing& fits = {}) {
  std::vector<Ref<NetObject>> things;
  for (E_VIEW_ID_DEF id : views)
    if (const Ref<NetView> view = NetObjectManager::GetView(id))
      view->EnumerateOcuppied([&](int, const Ref<NetObject>& thing) {
        if (!fits || fits(thing)) things.push_back(thing);
        return true;
      });
  return things;
}
inline std::vector<Ref<NetObject>> ThingsIn(E_VIEW_ID_DEF view, const FitsThing& fits = {}) {
  return ThingsIn({view}, fits);
}
