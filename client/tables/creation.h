#pragma once
#include "net/net_object.h"
#include "tables/rules.h"

// The two event nodes of the scene that have created an object, found by its property "ExeCreator". `create` is the
// node that creates, `object` describes the config ID. Both are none for other objects. If several nodes create the
// same, the first one is returned.
struct Creation {
  Ref<RuleCfg> create, object;
  static Creation Of(NetObject& created, bool (*counts)(const RuleCfg& create) = nullptr);
};
