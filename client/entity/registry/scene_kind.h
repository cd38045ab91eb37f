#pragma once
#include "net/net_object_manager.h"

// Whether the player is in an instance, where an event runs, or where roles are made.
inline bool IsFBScene() {
  constexpr int roleCreation = 809;
  Ref<NetObject> scene = NetObjectManager::Scene();
  return scene->ConfigID() == roleCreation || scene->GetPropInt("EventID") > 0;
}
