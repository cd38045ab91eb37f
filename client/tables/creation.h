#pragma once
#include "net/net_object.h"
#include "tables/rules.h"

// The nodes of the scene's events that have brought an object into it, by its property "ExeCreator": the
// one that creates, and the one that describes its config id. Both are none for all others. Where several create the
// same, the first that counts.
struct Creation {
  Ref<RuleCfg> create, object;
  static Creation Of(NetObject& created, bool (*counts)(const RuleCfg& create) = nullptr);
};
