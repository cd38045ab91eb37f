#pragma once
#include "net/object_info.h"

// Another player, read from a text of the server. For panels that show players who may be far away.
struct npc_info {
  object_info playerInfo;
  std::map<std::string, object_info> equipInfo;  // the player's gear, by config ID
};
